import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { startSignedIn } from '../signed-in-application.ts';

/**
 * Asks in one new chat after the other, and fails when each leaves event listeners behind. The first fifteen
 * don't count: until then the lists of chats grow.
 *
 *     node_modules/.bin/node test/endurance/listeners.ts --rounds 30
 */
const { values: options } = parseArgs({ options: { rounds: { type: 'string', default: '30' } } });
const rounds = Number(options.rounds);
const firstRounds = 15;
const patience = { timeout: 180_000 };

await using application = await startSignedIn();
const page = await application.page('main');
const browser = await page.context().newCDPSession(page);
await browser.send('Performance.enable');

await askTimes(firstRounds);
const before = await countListeners();
await askTimes(rounds);
const added = (await countListeners()) - before;
console.log(`${rounds} questions added ${added} listeners to ${before}.`);
// Notices and tips that come and go have some, too.
if (added > rounds) process.exitCode = 1;

async function askTimes(times: number): Promise<void> {
  for (let time = 0; time < times; time += 1) await ask(page, `Who leads Atlas pricing? ${time}`);
}

/** Opens a new chat, asks and leaves again. */
async function ask(page: Page, question: string): Promise<void> {
  const answers = page.getByRole('button', { name: 'Copy answer' });
  await page.getByTestId('NavTab-chat').click(patience);
  await page.getByLabel('Message to Vesk').fill(question, patience);
  await page.keyboard.press('Enter');
  await answers.first().waitFor(patience);
  await page.getByTestId('NavTab-home').click(patience);
  await answers.first().waitFor({ ...patience, state: 'detached' });
}

async function countListeners(): Promise<number> {
  await browser.send('HeapProfiler.collectGarbage');
  const { metrics } = await browser.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'JSEventListeners')?.value ?? Number.NaN;
}
