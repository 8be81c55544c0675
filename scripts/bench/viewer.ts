import type { Page } from 'playwright-core';
import { openStackItem } from '#test/open-stack-item.ts';
import { startSignedIn } from '#test/signed-in-application.ts';
import type { Measurement } from './figure.ts';
import { frameTimes } from './page/frame-times.ts';

const rounds = 8;
/** Pixels in each frame: as fast as a hand turns a wheel. */
const scrollStep = 60;
/** Pixels in each frame of who pulls the scroll bar. */
const passStep = 1500;
/** Nobody reads all of a long file: so many frames are enough. */
const scrollFrames = 600;
const patience = { timeout: 60_000 };

/** "Station log" has 4 MB, "Ten years" 300 pages. */
const files = {
  text: { name: 'Station log.log', shown: '#fvsdk-container section span' },
  note: { name: 'Interview with the harbour master', shown: '#fvsdk-container section span' },
  report: { name: 'Ten years in the harbour', shown: '#pageContainer1 img' },
  leaflet: { name: 'Buoy 2, test report', shown: '#pageContainer1 img' },
};
type File = (typeof files)[keyof typeof files];

/** How soon a file is there after a click in its stack, and whether it follows the hand. */
const measureViewer: Measurement = async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.getByText('All Stacks').click(patience);
  await page.locator('main').getByText('Files of every kind').click(patience);

  const openings = async (file: File) => {
    // The cloud draws a page when it is asked for it the first time.
    await timeToShow(page, file);
    const times: number[] = [];
    for (let round = 0; round < rounds; round += 1) {
      await loadAgain(page);
      times.push(await timeToShow(page, file));
    }
    return times;
  };
  const [text, note] = [await openings(files.text), await openings(files.note)];
  const [report, leaflet] = [await openings(files.report), await openings(files.leaflet)];

  await timeToShow(page, files.text);
  const idle = await frameTimes(page, () => page.waitForTimeout(1000));
  const textFrames = await frameTimes(page, () => scroll(page, scrollStep, scrollFrames));
  await timeToShow(page, files.report);
  const reportFrames = await frameTimes(page, () => scroll(page, scrollStep, scrollFrames));
  const passedFrames = await frameTimes(page, () =>
    scroll(page, passStep, Number.POSITIVE_INFINITY),
  );
  const reference = { name: 'The same page at rest', samples: idle };
  return [
    {
      name: 'Click to a text of 4 MB on screen',
      unit: 'ms',
      samples: text,
      aim: 500,
      reference: { name: 'A text of some lines', samples: note },
    },
    {
      name: 'Click to the first of 300 pages on screen',
      unit: 'ms',
      samples: report,
      aim: 300,
      reference: { name: 'The first of 12 pages', samples: leaflet },
    },
    ...[
      { name: 'Frame while a text of 4 MB is scrolled', samples: textFrames },
      { name: 'Frame while 300 pages are scrolled', samples: reportFrames },
      { name: 'Frame while 300 pages pass by', samples: passedFrames },
    ].map((figure) => ({ ...figure, unit: 'ms', aim: 17, reference }) as const),
  ];
};
export default measureViewer;

/** From the click until the frame is drawn that has the file. */
async function timeToShow(page: Page, { name, shown }: File): Promise<number> {
  const time = page.evaluate(
    ([selector]) =>
      new Promise<number>((resolve) => {
        const isThere = () => {
          const element = document.querySelector(selector);
          return element instanceof HTMLImageElement ? element.naturalWidth > 0 : element !== null;
        };
        const startedAt = (event: Event) => {
          const look = () =>
            requestAnimationFrame(() =>
              isThere() ? resolve(performance.now() - event.timeStamp) : look(),
            );
          look();
        };
        addEventListener('click', startedAt, { capture: true, once: true });
      }),
    [shown] as const,
  );
  await openStackItem(page, name);
  return time;
}

/** Without what the page remembers of files. */
async function loadAgain(page: Page): Promise<void> {
  await page.evaluate(() => {
    Object.assign(globalThis, { isOldPage: true });
    location.reload();
  });
  await page.waitForFunction(() => !('isOldPage' in globalThis));
  await page.getByRole('row').first().waitFor(patience);
}

/** Down to the end, or for so many frames. */
function scroll(page: Page, step: number, frames: number): Promise<void> {
  return page.evaluate(
    async ([step, frames]) => {
      // Beside a document stands the list of its pages.
      const scroller =
        document.querySelector('[data-preview-viewport]') ??
        document.querySelector('#fvsdk-container section[tabindex="0"]');
      if (!scroller) throw new Error('No file is shown');
      scroller.scrollTop = 0;
      for (let top = -1, frame = 0; top !== scroller.scrollTop && frame < frames; frame += 1) {
        top = scroller.scrollTop;
        scroller.scrollTop += step;
        await new Promise(requestAnimationFrame);
      }
    },
    [step, frames] as const,
  );
}
