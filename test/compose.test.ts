/*
 * Follows a draft from its first writing through a change by hand to a second start of the
 * application. The cloud and the user data folder outlive the first application, and the address
 * of the draft is all that the test itself carries over. The change is typed while a save is held
 * up, so the test also covers edits that overtake a save.
 */
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { startCloud } from '#cloud/start-cloud.ts';
import { startApplication } from './application.ts';
import { temporaryFolder } from './desktop.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };
const email = 'maya.lindqvist@brightwater.example';

// Two starts of the application.
test('a draft is written, changed by hand and found again', async () => {
  await using folder = await temporaryFolder();
  await using stack = new AsyncDisposableStack();
  // The stack is declared after the folder and so disposed before it: the cloud is closed before
  // the folder is removed.
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  const userDataPath = join(folder.path, 'data');
  const draftOf = (page: Page) => page.getByRole('textbox').filter({ hasText: 'Northern' });
  let address: string;
  // The end of this block disposes of the first application, so that two never work on the same
  // user data at once.
  {
    await using application = await startSignedIn({ cloud, userDataPath });
    const page = await application.page('main');
    await page.evaluate(() => {
      location.hash = '#/compose/new';
    });
    await page.getByPlaceholder('Ask Vesk to write').fill('Write about the Northern rollout');
    await page.keyboard.press('Enter');
    await page.getByText('I wrote a first draft.').first().waitFor(patience);
    // The first save is still under way while the user goes on.
    const slow = { kind: 'delay', milliseconds: 1500, times: 1 } as const;
    await cloud.control.setFault('contextEngineAssistApiSaveUserData', slow);
    await draftOf(page).click(patience);
    await page.keyboard.press('Control+End');
    // The 43 characters at 30 ms each take about 1.3 s, less than the 1.5 s for which the save is
    // delayed.
    await page.keyboard.type(' in ten words that come one after the other', { delay: 30 });
    await draftOf(page).getByText('one after the other').waitFor(patience);
    address = await page.evaluate(() => location.hash);
    const saved = () => cloud.control.readRecords('assist-data', email);
    // Waits for the last words to be in the cloud. If the application ended earlier, it could take
    // an unsaved change with it.
    await expect.poll(async () => JSON.stringify(await saved()), patience).toContain('the other');
  }
  await using application = await startApplication({ cloud, userDataPath });
  const page = await application.page('main');
  // The address is changed only when the application has drawn itself, so that it is there to
  // follow the change.
  await page.getByRole('navigation').first().waitFor(patience);
  await page.evaluate((hash) => {
    location.hash = hash;
  }, address);
  await draftOf(page).getByText('one after the other').waitFor(patience);
  await page.getByRole('button', { name: 'Version 1' }).waitFor(patience);
});
