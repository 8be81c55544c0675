/*
 * Asks questions in new chats, one after another, and compares the number of event listeners in
 * the page before and after. Some first rounds warm the page up, then the count is taken over the
 * browser's debugging protocol, and after eight more rounds it may have grown only a little.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

/** Opens a new chat, asks and leaves again. */
async function ask(page: Page, question: string): Promise<void> {
  const answers = page.getByRole('button', { name: 'Copy answer' });
  await page.getByTestId('NavTab-chat').click(patience);
  await page.getByLabel('Message to Vesk').fill(question, patience);
  await page.keyboard.press('Enter');
  await answers.first().waitFor(patience);
  await page.getByTestId('NavTab-home').click(patience);
  // The old answers must be gone before the next question, whose wait for the first answer would
  // otherwise be met by them.
  await answers.first().waitFor({ ...patience, state: 'detached' });
}

test('asking again and again leaves no listeners behind', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable');
  // Garbage is collected first, since listeners on unreachable nodes would still be counted. A
  // missing metric becomes NaN, which is less than nothing, so the comparison fails instead of
  // passing by accident.
  const countListeners = async () => {
    await browser.send('HeapProfiler.collectGarbage');
    const { metrics } = await browser.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'JSEventListeners')?.value ?? Number.NaN;
  };

  // What the first questions load stays.
  for (const round of [1, 2, 3]) await ask(page, `What is new about the antenna? ${round}`);
  const before = await countListeners();
  // With 8 rounds the growth must stay below 16: from 500 listeners, 515 pass and 516 do not. Two
  // left behind by each question would therefore be noticed.
  const rounds = 8;
  for (let round = 1; round <= rounds; round += 1)
    await ask(page, `Who leads Atlas pricing? ${round}`);
  // Notices and tips that come and go have some, too.
  await expect.poll(countListeners, patience).toBeLessThan(before + 2 * rounds);
});
