/*
 * Types queries into the launcher of the running application and measures when the letter and the
 * rows for it have been painted. A first, signed-in start prepares the user data; then the cache
 * in it is filled with 20,000 documents, and only then does the application that is measured start
 * on it. Listeners inside the page gather the times in a global, which is read once all rounds are
 * over.
 */
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { startCloud } from '#cloud/start-cloud.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';
import { TypeaheadCacheStore } from '#services/typeahead-search/cache/typeahead-cache-store.ts';
import { startApplication } from '#test/application.ts';
import { openDesktop, temporaryFolder } from '#test/desktop.ts';
import { startSignedIn } from '#test/signed-in-application.ts';
import type { Measurement } from './figure.ts';

const items = 20_000;
const queries = ['quarterly budget', 'roadmap', 'design review', 'client'];
const words =
  'quarterly budget report plan meeting notes draft final invoice summary review team client project roadmap design sprint launch pricing contract'.split(
    ' ',
  );
const rounds = 3;

/** From a key in the launcher's field until the rows for the text are on the screen. */
const measureOmnibox: Measurement = async () => {
  await using folder = await temporaryFolder();
  await using stack = new AsyncDisposableStack();
  // Declared before the desktop and the application, so the cloud is closed after them.
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  const userDataPath = join(folder.path, 'data');
  {
    // The block ends this first application before fillCache opens the same database.
    await using _signedIn = await startSignedIn({ cloud, userDataPath });
  }
  await fillCache(join(userDataPath, userDataFiles.database));

  await using desktop = await openDesktop();
  await using application = await startApplication({ desktop, cloud, userDataPath });
  const launcher = await application.page('launcher');
  await application.startAgain('--launcher');
  // observeKeys looks up the field and the list just once, so the launcher has to be on the screen
  // by now.
  await launcher.getByRole('option').first().waitFor({ timeout: 60_000 });
  await observeKeys(launcher);
  const field = launcher.getByRole('combobox');
  for (let round = 0; round < rounds; round += 1) {
    for (const query of queries) {
      // As fast as people who type well.
      await field.pressSequentially(query, { delay: 120 });
      // Gives the rows for the last letter time to appear before the field is emptied.
      await delay(500);
      // fill raises no keydown, so emptying the field starts no new measurement.
      await field.fill('');
      await delay(500);
    }
  }
  const { results, letters } = await launcher.evaluate(() => keyTimes);
  return [
    {
      name: 'Key pressed to results on screen, 20,000 items',
      unit: 'ms',
      samples: results,
      reference: { name: 'The letter in the field', samples: letters },
      aim: 33,
    },
  ];
};
export default measureOmnibox;

async function fillCache(database: string): Promise<void> {
  const storage = await openKvStorage(database);
  const cache = new TypeaheadCacheStore(storage('typeahead-search-cache'));
  await cache.hydrateFromStorage();
  // Without the shifted part the words would repeat after 20 items, as there are 20 of them. For
  // index 100, steps 3, 5 and 7 give 312, 503 and 700, which are "client", "plan" and "quarterly".
  const word = (index: number, step: number) =>
    words[(index * step + (index >> step)) % words.length];
  const documents = Array.from({ length: items }, (_, index) => ({
    uuid: `bench ${index}`,
    title: `${word(index, 3)} ${word(index, 5)} ${word(index, 7)} ${index % 9973}`,
    url: `https://docs.example/${index}`,
  }));
  await cache.replace('omnibox-recommendations', documents);
  // The next sync would put the cloud's own in their place.
  await cache.saveMetadata({ lastOmniboxRecommendationsSyncMs: Date.now() });
}

declare global {
  /** Milliseconds, one for each key. */
  var keyTimes: { results: number[]; letters: number[] };
}

/** Takes the time by the page's own clock, which also stamps the keys. */
function observeKeys(page: Page): Promise<void> {
  // This function runs in the page, so it can use nothing from the module around it.
  return page.evaluate(() => {
    globalThis.keyTimes = { results: [], letters: [] };
    const field = document.querySelector('[role="combobox"]') as HTMLInputElement;
    const list = document.querySelector('[role="listbox"]') as HTMLElement;
    let pressed: number | undefined;
    /** The frame that is being made has been handed over when the next task runs. */
    const afterPaint = (note: (time: number) => void) =>
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => note(performance.now());
        port2.postMessage(undefined);
      });
    field.addEventListener('keydown', ({ timeStamp }) => {
      // A new key replaces one still waiting for its rows. That one then gives no sample for
      // results, only one for the letter, so the two lists can differ in length.
      pressed = timeStamp;
      afterPaint((time) => keyTimes.letters.push(time - timeStamp));
    });
    new MutationObserver(() => {
      const typed = field.value.trim();
      const first = list.querySelector('[data-type="suggested-query"]');
      const isFound = list.querySelector('[data-type="recommendation"]');
      // Rows left from an earlier text don't count: with "roa" in the field, a first suggestion of
      // "ro" is passed over. The trimming lets "quarterly " match as well.
      if (pressed === undefined || !isFound || !first?.textContent?.startsWith(typed)) return;
      const start = pressed;
      // Cleared at once, so that further changes to the list add no second sample for this key.
      // The copy in start outlives a key pressed before the paint.
      pressed = undefined;
      afterPaint((time) => keyTimes.results.push(time - start));
    }).observe(list, { childList: true, subtree: true, characterData: true });
  });
}
