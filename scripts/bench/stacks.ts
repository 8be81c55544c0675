/*
 * Measures how long frames take on a stack page in the running application, once as a grid and
 * once as a list. For each view a stack is made through the launcher page, and the main page is
 * sent to it by its hash. When the frames have become calm, three recordings follow: at rest,
 * while scrolling and while dragging. The recording at rest is the reference for the other two.
 * The order matters, because each recording starts from the page as the one before left it.
 */
import type { Page } from 'playwright-core';
import { generateItems } from '#cloud/workspace/generate-items.ts';
import { takeMesh } from '#test/page-mesh.ts';
import { startSignedIn } from '#test/signed-in-application.ts';
import type { Measurement } from './figure.ts';
import { frameTimes } from './page/frame-times.ts';

/**
 * With 20 sections this makes 50 items for each section.
 */
const itemCount = 1000;
const sectionCount = 20;
/** Pixels in each frame: as fast as a hand turns a wheel. */
const scrollStep = 60;
/** Steps of the pointer while an item is dragged over the others. */
const dragSteps = 240;
const patience = { timeout: 60_000 };

/** Whether a large stack follows the hand in a wide window, while it is scrolled and sorted by hand. */
const measureStacks: Measurement = async () => {
  // The application is disposed of when the function is left, also when a wait below times out.
  await using application = await startSignedIn();
  const main = await application.page('main');
  await main.setViewportSize({ width: 1920, height: 1080 });
  const launcher = await application.page('launcher');
  // Comes before createStack, which runs in this page and reads `testMesh` there.
  await takeMesh(launcher);

  const figures = [];
  for (const view of ['grid', 'list'] as const) {
    const shareId = await createStack(launcher, view);
    await main.evaluate((id) => {
      location.hash = `#/stacks/${id}`;
    }, shareId);
    await main.locator('[data-item-id]').first().waitFor(patience);
    // createStack titles its own sections 1 to 19, so "Section 19" is the last one. Waiting for it
    // as well as for the first item keeps a half-built page out of the samples.
    await main
      .getByText(`Section ${sectionCount - 1}`, { exact: true })
      .first()
      .waitFor(patience);
    await untilCalm(main);
    const idle = await frameTimes(main, () => main.waitForTimeout(1000));
    const scrolled = await frameTimes(main, () => scrollToEnd(main));
    // Scrolling leaves the page at its end, but dragOverItems takes hold of the first item, which
    // has to be back in view. Every element is reset, so this need not know which one scrolls.
    await main.evaluate(() => {
      for (const element of document.querySelectorAll('main *')) element.scrollTop = 0;
    });
    const dragged = await frameTimes(main, () => dragOverItems(main));
    const reference = { name: 'The same page at rest', samples: idle };
    const what = `${itemCount} items as a ${view}`;
    figures.push(
      { name: `Frame while ${what} are scrolled`, samples: scrolled, reference },
      { name: `Frame while one of ${what} is dragged`, samples: dragged, reference },
    );
  }
  return figures.map((figure) => ({ ...figure, unit: 'ms', aim: 17 }) as const);
};
export default measureStacks;

/** Of things that have pictures, as the team's do. */
async function createStack(page: Page, view: 'grid' | 'list'): Promise<string> {
  const items = generateItems(new Date(), itemCount).slice(0, itemCount);
  // The function runs in the page and cannot see this module's constants, so all it needs goes in
  // as plain data.
  return page.evaluate(
    async ([view, items, sectionCount]) => {
      const service = testMesh.getp('stacks');
      const stack = await service.createStack({ name: `As a ${view}` });
      const { namespace_id: id = '', sharing_id: stackId = '' } = stack;
      // One capital letter for each section: index 0 gives "aA", index 19 gives "aT". Beyond index
      // 25 the letters would run out.
      const key = (index: number) => `a${String.fromCharCode(65 + index)}`;
      const layout = { '.tag': `stack_section_${view}` };
      const [first] = stack.stack_data?.section_data?.sections ?? [];
      const others = Array.from({ length: sectionCount - 1 }, (_, index) => ({
        id: `bench-${index + 1}`,
        title: `Section ${index + 1}`,
        sort_key: key(index + 1),
      }));
      // The section that the new stack already has keeps its id and gets only a new key, so that
      // it stays in front of the 19 others.
      const sections = [{ ...first, sort_key: key(0) }, ...others];
      await service.updateStackData({ type: 'nsId', id }, [
        { field: { '.tag': 'section_data_update', sections } },
        { field: { '.tag': 'display_section_layout', display_section_layout: layout } },
      ]);
      // Ten calls of 100 items, one after another.
      for (let start = 0; start < items.length; start += 100) {
        const links = items.slice(start, start + 100).map(({ title, url }, index) => {
          // Spreads the items evenly: items 0 to 49 go to section 0, item 50 to section 1 (50 /
          // 1000 * 20), item 999 to section 19 (19.98 rounded down).
          const section = sections[Math.floor(((start + index) / items.length) * sectionCount)];
          // Two letters that count within the batch: 0 is "AA", 27 is "BB", 99 is "DV". They begin
          // again with each batch, but a batch fills two whole sections, so no key comes twice in
          // a section.
          const place = String.fromCharCode(65 + Math.floor(index / 26), 65 + (index % 26));
          return {
            url,
            metadata_title: title,
            section_id: section?.id ?? '',
            sort_key: `${section?.sort_key}-b${place}`,
          };
        });
        await service.createStackItemsV2({ stackId, items: links });
      }
      return stackId;
    },
    [view, items.map(({ title, url }) => ({ title, url })), sectionCount] as const,
  );
}

/** Items and their pictures come bit by bit. */
function untilCalm(page: Page): Promise<void> {
  return page.evaluate(async () => {
    const start = performance.now();
    // Calm means 60 frames in a row of less than 20 ms; one slower frame starts the count again.
    // After ten seconds it stops waiting without an error, and the measurement goes on.
    for (let calm = 0, last = start; calm < 60 && last - start < 10_000; ) {
      // requestAnimationFrame itself serves as the executor: it calls `resolve` with the time of
      // the frame.
      const now = await new Promise(requestAnimationFrame);
      calm = now - last < 20 ? calm + 1 : 0;
      last = now;
    }
  });
}

function scrollToEnd(page: Page): Promise<void> {
  return page.evaluate(async (step) => {
    let scroller = document.querySelector('[data-item-id]')?.parentElement ?? null;
    // Climbs from the first item to the nearest ancestor that may scroll vertically.
    while (scroller && !/auto|scroll/.test(getComputedStyle(scroller).overflowY)) {
      scroller = scroller.parentElement;
    }
    if (!scroller) throw new Error('The stack does not scroll');
    // Ends when a step no longer moves anything. If 100 were the furthest position, it would go 0,
    // 60, 100, 100 and stop. The -1 lets the first round begin at position 0.
    for (let top = -1; top !== scroller.scrollTop; ) {
      top = scroller.scrollTop;
      scroller.scrollTop += step;
      await new Promise(requestAnimationFrame);
    }
  }, scrollStep);
}

/** Back and forth over what is in view, and then back where it was. */
async function dragOverItems(page: Page): Promise<void> {
  const item = await page.locator('[data-item-id]').first().boundingBox();
  if (!item) throw new Error('There is no item');
  const [x, y] = [item.x + 40, item.y + 20];
  await page.mouse.move(x, y);
  await page.mouse.down();
  for (let step = 0; step < dragSteps; step += 1) {
    // Half a sine wave: 0 at the start, 1 at step 120, almost 0 at step 239. The pointer moves up
    // to 500 pixels right and down, and returns.
    const way = Math.sin((step / dragSteps) * Math.PI);
    await page.mouse.move(x + way * 500, y + way * 500);
  }
  // The last step is still about 6.5 pixels away, so the pointer goes to the exact start before it
  // lets go.
  await page.mouse.move(x, y);
  await page.mouse.up();
}
