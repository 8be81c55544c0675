import { setTimeout as wait } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { startSignedIn } from '../signed-in-application.ts';

/**
 * Asks in one new chat after the other, and fails when the page keeps event listeners or the messages of each.
 * The first ones don't count: until then the lists of chats grow, and the last notices and tips come.
 *
 *     node_modules/.bin/node test/endurance/listeners.ts --rounds 30
 */
const { values: options } = parseArgs({ options: { rounds: { type: 'string', default: '30' } } });
const rounds = Number(options.rounds);
const firstRounds = 25;
/** Bytes. The browser compiles more of the code for some hundred questions; a chat takes twice as much. */
const mostKept = 40_000;
const patience = { timeout: 180_000 };

await using application = await startSignedIn();
const page = await application.page('main');
const browser = await page.context().newCDPSession(page);
await browser.send('Performance.enable');

await askTimes(firstRounds);
const before = await measure();
await askTimes(rounds);
const after = await measure();
const listeners = after.listeners - before.listeners;
const kept = Math.round((after.bytes - before.bytes) / rounds);
console.log(`${rounds} questions added ${listeners} listeners to ${before.listeners}.`);
console.log(`Each keeps ${kept} bytes in the page.`);
if (listeners > rounds || kept > mostKept) process.exitCode = 1;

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

async function measure(): Promise<{ listeners: number; bytes: number }> {
  // What has just been left is still being folded away, and some of it lets go of the rest one by one.
  await wait(2000);
  for (let time = 0; time < 3; time += 1) await browser.send('HeapProfiler.collectGarbage');
  const { metrics } = await browser.send('Performance.getMetrics');
  const metric = (wanted: string) => metrics.find(({ name }) => name === wanted)?.value ?? NaN;
  return { listeners: metric('JSEventListeners'), bytes: metric('JSHeapUsedSize') };
}
