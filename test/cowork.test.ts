/*
 * Lets an agent plan and carry out a task, kills the application in the middle of it and starts
 * another on the same cloud and user data. The work belongs to the cloud and goes on without the
 * application, while the text that was typed but not sent has to come back from the local
 * database. So the kill must wait until that text is stored, and the work must not finish before
 * the second start has found it running.
 */
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { startCloud } from '#cloud/start-cloud.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';
import { startApplication } from './application.ts';
import { temporaryFolder } from './desktop.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

const openCowork = async (page: Page) => {
  await page.getByRole('button', { name: 'Cowork' }).first().click(patience);
  await page.getByText('Past sessions').first().waitFor(patience);
};

const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'Ask the agent anything...' });

// Two starts of the application.
test('an agent plans and works in a folder, also while the application is killed', async () => {
  // The folder is declared first and so removed last, after the applications and the cloud have
  // ended.
  await using folder = await temporaryFolder();
  await using stack = new AsyncDisposableStack();
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  await cloud.control.setCoworkPace(0);
  const userDataPath = join(folder.path, 'data');
  const prompt = 'Write a report about the harbor buoy';
  const unsent = 'And then make it';
  {
    await using application = await startSignedIn({ cloud, userDataPath });
    const page = await application.page('main');
    await openCowork(page);
    // The field has the keyboard.
    await page.keyboard.type(prompt);
    await page.keyboard.press('Enter');
    await page.getByText('Review proposed plan').first().waitFor(patience);
    // Set before the plan is started, because the turn must still be under way when the second
    // application looks.
    await cloud.control.setCoworkPace(0, 'item/agentMessage/delta');
    // So has the first answer.
    await page.locator('button:focus', { hasText: 'Start executing' }).waitFor(patience);
    await page.keyboard.press('Enter');
    await page.getByText('Working').first().waitFor(patience);
    await fieldOf(page).fill(unsent);
    // Tries again until the text is in the database file itself. What the window shows is not
    // enough, since a killed process can't write anything later.
    await vi.waitFor(async () => {
      const store = await openKvStorage(join(userDataPath, userDataFiles.database));
      expect(JSON.stringify(await store('unsent-texts').getAll())).toContain(unsent);
    }, patience);
    // SIGKILL can't be caught, so no process gets to save or tidy up on its way out.
    for (const id of await application.processIds()) process.kill(id, 'SIGKILL');
  }
  await using application = await startApplication({ cloud, userDataPath });
  const page = await application.page('main');
  await openCowork(page);
  await page.getByRole('list', { name: 'Sessions' }).getByText(prompt).click();
  // The button is there only during a turn, so it shows that the session was found still at work.
  await page.getByRole('button', { name: 'Stop turn' }).waitFor(patience);
  await cloud.control.setCoworkPace(0);
  // Read once and without waiting: the text must be back by the time the running turn is shown.
  expect(await fieldOf(page).inputValue()).toBe(unsent);
  const log = page.getByRole('log');
  await log.getByText('.md is in the folder').first().waitFor(patience);
  await page.getByRole('button', { name: 'Send message' }).waitFor(patience);
  // The prompt is known both from before the kill and from the cloud, and must still be drawn only
  // once.
  expect(await log.getByText(prompt, { exact: true }).count()).toBe(1);
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await page.getByText('Past sessions').first().waitFor(patience);
});
