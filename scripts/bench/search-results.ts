import type { Page } from 'playwright-core';
import { startSignedIn } from '#test/signed-in-application.ts';
import type { Measurement } from './figure.ts';

const resultCount = 100;
/** Pixels in each frame: as fast as a hand turns a wheel. */
const scrollStep = 60;

/** Whether the results page follows the hand, with as many results as it shows at most. */
const measureSearchResults: Measurement = async () => {
  await using application = await startSignedIn();
  const main = await application.page('main');
  await main.evaluate(() => {
    location.hash =
      '#/search_results?q=site&filters=' +
      encodeURIComponent(
        JSON.stringify([{ id: 'image', type: 'contentType', parameters: { key: 'image' } }]),
      );
  });
  await main.locator('[data-result-id]').first().waitFor({ timeout: 60_000 });
  const pictures = await main
    .locator('[data-result-id]')
    .evaluateAll((tiles) => tiles.map((tile) => tile.getAttribute('data-result-id') ?? ''));
  const previews = pictures.map((id) => `${application.cloud.origin}/previews/${id}`);
  const idle = await main.evaluate(frames, 0);

  const rows = await showResults(main, previews, '');
  const tiles = await showResults(main, previews, 'image');
  const reference = { name: 'The same page at rest', samples: idle };
  return [
    {
      name: `Frame while ${resultCount} results are scrolled`,
      unit: 'ms',
      samples: rows,
      reference,
      aim: 17,
    },
    {
      name: `Frame while ${resultCount} pictures are scrolled`,
      unit: 'ms',
      samples: tiles,
      reference,
      aim: 17,
    },
  ];
};
export default measureSearchResults;

/** Goes to the page as the omnibox does, with results that are there already, and scrolls it through. */
async function showResults(page: Page, previews: readonly string[], type: string) {
  await page.evaluate(
    ([previews, type, count]) => {
      const prefetchedResults = Array.from({ length: count }, (_, index) => ({
        uuid: `bench-${type}-${index}`,
        title: `Site report ${index * 7919}`,
        url: `https://docs.example/${type}/${index}`,
        recordType: { '.tag': 'document' },
        connectorInfo: {
          connectorId: 'googledrive',
          connectorName: 'googledrive',
          connectorType: { '.tag': 'googledrive' },
          displayName: 'Google Drive',
        },
        fileTypeInfo: { id: type || 'document' },
        lastModifier: { displayName: 'Maya Lindqvist', email: 'maya@brightwater.example' },
        providerUpdateAtMs: Date.now() - index * 3_600_000,
        highlights: { body: { text: ['What the <em>site</em> has measured since Monday.'] } },
        ...(type && { previewUrl: previews[index % previews.length] }),
      }));
      const filters = type ? [{ id: type, type: 'contentType', parameters: { key: type } }] : [];
      const query = new URLSearchParams({ q: 'site', filters: JSON.stringify(filters) });
      const usr = { prefetchedResults, querySubmissionTimestamp: Date.now() };
      history.pushState({ usr, key: type || 'rows', idx: 9 }, '', `#/search_results?${query}`);
      dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
    },
    [previews, type, resultCount] as const,
  );
  await page.locator(`[data-result-id^="bench-${type}-"]`).first().waitFor({ timeout: 60_000 });
  // Scrolling begins when people see something, not when all is loaded.
  return page.evaluate(frames, scrollStep);
}

/** How long each frame takes while the page is scrolled to its end; at rest with a step of 0. */
function frames(step: number): Promise<number[]> {
  return new Promise((resolve) => {
    const scroller = document.querySelector('main');
    const times: number[] = [];
    let last = performance.now();
    let top = -1;
    /** Frames without a way to go: the list may still grow. */
    let stops = 0;
    const restFrames = 120;
    const next = (now: number) => {
      times.push(now - last);
      last = now;
      stops = scroller?.scrollTop === top ? stops + 1 : 0;
      if (!scroller || stops > restFrames) {
        return resolve(times.slice(1, step > 0 ? -restFrames : undefined));
      }
      top = scroller.scrollTop;
      scroller.scrollTop += step;
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
  });
}
