/*
 * Drives the chat of a signed-in application through its window, in two runs. The first stays in
 * one conversation and builds on itself: each question adds answers, which are counted by their
 * "Copy answer" buttons, so the numbers hold only in this order. The second quits the application
 * and starts another on the same desktop, cloud and user data, to see which chats return and that
 * an unsent text was never left on the disk.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { startApplication } from './application.ts';
import { startSignedIn } from './signed-in-application.ts';

/**
 * The upper limit of one wait, three minutes. A wait ends as soon as its condition holds, so only
 * a failing run takes that long.
 */
const patience = { timeout: 180_000 };

const fieldOf = (page: Page) => page.getByLabel('Message to Vesk');
const sendButton = (page: Page) => page.getByRole('button', { name: 'Send', exact: true });

/** In the ways in which the application and its browser write texts. */
async function findFilesWith(text: string, folder: string): Promise<string[]> {
  // Both encodings are needed, as their bytes differ: "What" is 57 68 61 74 in UTF-8, but 57 00 68
  // 00 61 00 74 00 in UTF-16.
  const written = [Buffer.from(text), Buffer.from(text, 'utf16le')];
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const files = entries.filter((it) => it.isFile()).map((it) => join(it.parentPath, it.name));
  const found: string[] = [];
  for (const file of files) {
    // Read as bytes, without decoding, so that databases and other binary files can be searched
    // too.
    const contents = await readFile(file);
    if (written.some((it) => contents.includes(it))) found.push(file);
  }
  return found;
}

/**
 * Returns once the question is drawn in the chat, not once it is answered: callers wait for the
 * answer themselves. The last match is taken because a wait fails when several elements match.
 */
async function ask(page: Page, question: string): Promise<void> {
  await fieldOf(page).fill(question);
  await page.keyboard.press('Enter');
  await page.getByRole('article').getByText(question).last().waitFor(patience);
}

test('ask, stop, ask on, try again, find the chat', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await page.getByTestId('NavTab-chat').click(patience);
  await ask(page, 'What is new about the antenna?');
  await page.getByRole('button', { name: 'Copy answer' }).waitFor(patience);
  await page.waitForURL(/serverConversationId=/, patience);
  // Kept to show further down that later questions stay in this conversation and don't open
  // another.
  const address = page.url();
  const tag = page
    .getByRole('article')
    .getByRole('button', { name: /Ethan Brooks/ })
    .first();
  await tag.waitFor(patience);

  // What has been said until then stays, and nothing waits any more.
  await ask(page, 'Write a report of 3000 words about the harbor');
  // Stopping before anything is drawn would leave nothing to keep, so a first heading has to be
  // there.
  await page.getByRole('article').getByRole('heading', { level: 2 }).first().waitFor(patience);
  await page.getByRole('button', { name: 'Stop turn' }).click(patience);
  await sendButton(page).waitFor(patience);
  const stopped = await page.getByRole('article').last().textContent();
  // Also fails if there is no text at all, since undefined is not a number to compare.
  expect(stopped?.length).toBeGreaterThan(50);

  await ask(page, 'And who leads Atlas pricing?');
  // Counted from zero, so this is the third button: all three questions, the stopped one included,
  // have led to one.
  await page.getByRole('button', { name: 'Copy answer' }).nth(2).waitFor(patience);
  expect(page.url()).toBe(address);

  const answers = '/web-grpc/2/context_engine.Conversations/GetConversationResponse';
  // Set before the question, so that it meets this answer, and for one time only, so that the
  // retry can get through.
  await application.cloud.control.setFault(answers, { kind: 'break', afterChunks: 5, times: 1 });
  await ask(page, 'What could go wrong with the buoy?');
  const failure = page.getByRole('alert').filter({ hasText: 'Connection interrupted' });
  await failure.getByRole('button', { name: 'Retry' }).click(patience);
  await page.getByRole('button', { name: 'Copy answer' }).nth(4).waitFor(patience);

  // A reload asks nothing again.
  const questions = await page.getByLabel('You said:').count();
  // The browser's own reload may wait for an answer whether the page can be left.
  await page.evaluate(() => {
    // The mark disappears together with the old document. Without it, the waits below could be
    // satisfied by the page that is about to go.
    Object.assign(globalThis, { isOldPage: true });
    location.reload();
  });
  // The second argument is what the function would be given; the options only count as the third.
  await page.waitForFunction(() => !('isOldPage' in globalThis), undefined, patience);
  await page.getByText('And who leads Atlas pricing?').last().waitFor(patience);
  expect(await page.getByLabel('You said:').count()).toBe(questions);
  // A locator looks for its element when it is used, so it can be made before the page is left.
  const row = page.getByTestId('NavTab-chat-session').getByText('What is new about the antenna?');
  await page.getByTestId('NavTab-home').click();
  await row.click();
  await page.getByText('And who leads Atlas pricing?').last().waitFor(patience);
});

test('chats outlast the application, temporary ones only their page', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  const answers = page.getByRole('button', { name: 'Copy answer' });
  await page.getByTestId('NavTab-chat').click(patience);
  await ask(page, 'What is new about the antenna?');
  // Fails if there is more than one such button, so here and after the temporary question the chat
  // must have exactly one answer.
  await answers.waitFor(patience);

  await page.getByTestId('NavTab-chat').click();
  // Until the new chat is there, the menu is the old one's.
  await answers.waitFor({ state: 'detached', ...patience });
  await page.getByTestId('chat-control-dropdown').click(patience);
  await page.getByRole('menuitemcheckbox', { name: 'Temporary chat' }).click(patience);
  await page.keyboard.press('Escape');
  await ask(page, 'What does Atlas pricing cost?');
  await answers.waitFor(patience);
  const unsent = 'What does nobody else know?';
  // Filled in but never sent, so the only way for it to reach the disk is the application keeping
  // it as a draft.
  await fieldOf(page).fill(unsent);
  await page.getByTestId('NavTab-home').click();
  await answers.waitFor({ state: 'detached', ...patience });
  // The search comes after the end of the application, so that whatever is written while quitting
  // is searched as well.
  await application.quit();
  expect(await findFilesWith(unsent, application.userDataPath)).toEqual([]);

  const { desktop, cloud, userDataPath } = application;
  // Declared after the first application and therefore disposed before it, while the desktop and
  // the cloud they share are still there.
  await using later = await startApplication({ desktop, cloud, userDataPath });
  const next = await later.page('main');
  const rows = next.getByTestId('NavTab-chat-session');
  await rows.getByText('What is new about the antenna?').click(patience);
  await next
    .getByRole('article')
    .getByRole('button', { name: /Ethan Brooks/ })
    .first()
    .waitFor(patience);
  // Rests on the wait for the other chat's row above: in a list that hasn't loaded yet, the
  // temporary chat would be missing anyway.
  expect(await rows.allTextContents()).not.toContainEqual(
    expect.stringContaining('Atlas pricing cost'),
  );
});
