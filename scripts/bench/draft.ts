/*
 * Saves a long and a short draft through the launcher, opens them one after the other in the main
 * window, and times typing in a heading, typing in a table cell and undoing. Both drafts start
 * with the same part, so the same places are clicked in each and only the length differs. For each
 * sample, `timeToPaint` first arms the page, then presses the key, then collects the time.
 */
import type { Page } from 'playwright-core';
import type { ComposeSession } from '#services/compose/contract.ts';
import { takeMesh } from '#test/page-mesh.ts';
import { startSignedIn } from '#test/signed-in-application.ts';
import type { Measurement } from './figure.ts';

const rounds = 30;
const pages = 20;

/** What users feel of a long draft, beside one of a few lines. */
const measureDraft: Measurement = async () => {
  await using application = await startSignedIn();
  const main = await application.page('main');
  const launcher = await application.page('launcher');
  await takeMesh(launcher);
  // Parts are half a page each, so 20 pages take 40 of them.
  const sessions = [toSession('long', 2 * pages), toSession('short', 1)];
  await launcher.evaluate(async (all) => {
    for (const session of all) await testMesh.getp('compose').saveComposeSession(session);
  }, sessions);

  const times: Record<string, { text: number[]; table: number[]; undo: number[] }> = {};
  for (const { id } of sessions) {
    // Changing the hash doesn't wait for the draft. The count of headings does, 40 or 1, which
    // also tells the new draft from the one before.
    await main.evaluate((id) => {
      location.hash = `#/compose/${id}`;
    }, id);
    // Both drafts begin alike.
    await main.waitForFunction(
      (count) => document.querySelectorAll('[data-lexical-editor] h2').length === count,
      id === 'long' ? 2 * pages : 1,
    );
    const draft = main.locator('[data-lexical-editor]');
    const write = async (place: string) => {
      // Clicked once, as the place no longer has exactly this text after the first letter. The
      // caret stays for all rounds.
      await draft.getByText(place, { exact: true }).click();
      const samples: number[] = [];
      for (let round = 0; round < rounds; round += 1) samples.push(await timeToPaint(main, 'x'));
      return samples;
    };
    const text = await write('Part 0');
    const table = await write('Lake 0');
    // Goes on in the table cell where the caret was left. Each round takes back its own "y", so
    // the draft doesn't grow.
    const undo: number[] = [];
    for (let round = 0; round < rounds; round += 1) {
      // Each pause ends a step.
      await main.keyboard.press('y');
      await main.waitForTimeout(400);
      // The browser draws for this key too. Nobody presses both in the same frame.
      await main.keyboard.down('Control');
      await main.waitForTimeout(100);
      undo.push(await timeToPaint(main, 'z'));
      // If Control stayed down, the next "y" would be a shortcut instead of a letter.
      await main.keyboard.up('Control');
    }
    times[id] = { text, table, undo };
  }
  const { long, short } = times;
  return (['text', 'table', 'undo'] as const).map((what) => ({
    name: `${names[what]} in a draft of ${pages} pages`,
    unit: 'ms',
    samples: long?.[what] ?? [],
    reference: { name: 'The same in a draft of a few lines', samples: short?.[what] ?? [] },
    aim: 17,
  }));
};
export default measureDraft;

const names = { text: 'Key to its letter', table: 'Key to its letter in a table', undo: 'Undo' };

/** From the key's event until the frame with the change is drawn. */
async function timeToPaint(page: Page, key: string): Promise<number> {
  // The promise is kept in a global, not returned: `evaluate` would wait for it, and the key that
  // settles it is pressed only afterwards.
  await page.evaluate(() => {
    const root = document.querySelector('[data-lexical-editor]');
    const painted = new Promise<number>((resolve) => {
      let start = 0;
      addEventListener('keydown', ({ timeStamp }) => (start = timeStamp), {
        capture: true,
        once: true,
      });
      // Only the first change after arming counts. With the key at 100, the change at 103 and its
      // frame finished at 114, the sample is 14.
      const changes = new MutationObserver(() => {
        changes.disconnect();
        const end = () => resolve(performance.now() - start);
        // Right after the frame, before whatever the page does then.
        requestAnimationFrame(() => void scheduler.postTask(end, { priority: 'user-blocking' }));
      });
      if (root) changes.observe(root, { childList: true, subtree: true, characterData: true });
    });
    Object.assign(globalThis, { painted });
  });
  await page.keyboard.press(key);
  // A string is evaluated as an expression in the page, and its promise is awaited.
  return page.evaluate('painted');
}

/** @param parts half a page each. */
function toSession(id: string, parts: number): ComposeSession {
  // The blank at the end keeps repeated sentences apart; `trim` takes off the last one.
  const sentence =
    'The survey shows **that** the water rises slowly, and the plan holds until spring. ';
  // Each part has one heading, which the wait for the draft counts, and its number makes "Part 0"
  // and "Lake 0" unique.
  const part = (index: number) =>
    [
      `## Part ${index}`,
      sentence.repeat(8).trim(),
      sentence.repeat(6).trim(),
      '- One\n- Two\n- Three',
      `| Area | Now |\n| --- | --- |\n| Lake ${index} | 31 |\n| River ${index} | 27 |`,
    ].join('\n\n');
  const markdownContent = Array.from({ length: parts }, (_, index) => part(index)).join('\n\n');
  const draft = { id: 'draft', type: 'markdown_draft', markdownContent, draftConfig: {} };
  return { id, messagesHistory: [], sources: [], artifacts: [draft], lastUpdated: 1 };
}
