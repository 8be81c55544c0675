/*
 * Drives the built application through its page against a cloud the test starts itself, to check
 * that agent runs last through leaving, reloads, killed processes, deletion of their agent and
 * changes of access. Each test keeps one cloud for two applications in a row, so that the second
 * meets what the first has left there. In the first test both also share a data folder, while in
 * the second another account signs in. The steps build on each other: later counts of answers and
 * questions hold only if the earlier ones were asked in this order.
 */
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connectAs } from '#cloud/sign-in.ts';
import { startCloud } from '#cloud/start-cloud.ts';
import { startApplication } from './application.ts';
import { temporaryFolder } from './desktop.ts';
import { startSignedIn } from './signed-in-application.ts';

/**
 * Playwright's waits and the polls of vitest both take a `timeout`, so one object serves them all.
 */
const patience = { timeout: 180_000 };

/**
 * Has to be the account that `startSignedIn` takes when it is given no email, because its records
 * and schedules are looked up in the cloud by this address.
 */
const email = 'maya.lindqvist@brightwater.example';

const openStudio = (page: Page) =>
  page.getByRole('navigation').first().getByText('Agents', { exact: true }).click(patience);
const openPastRuns = async (page: Page) => {
  await openStudio(page);
  await page.getByRole('tab', { name: 'Past Runs' }).click(patience);
};
/**
 * Without `exact`, buttons such as "About Risk radar" and "Delete Risk radar" would match as well.
 */
const cardOf = (page: Page, agent: string) =>
  page.getByRole('button', { name: agent, exact: true });
/**
 * Answers are counted by their copy buttons. `nth` starts at zero, so `nth(2)` waits for the third
 * answer.
 */
const answers = (page: Page) => page.getByRole('button', { name: 'Copy answer' });
/**
 * Resolves once the question shows in the conversation, not once it is answered. The text must
 * occur only once there, since Playwright refuses to wait for a locator that matches several
 * elements.
 */
const ask = async (page: Page, question: string) => {
  await page.getByLabel('Message to Vesk').fill(question, patience);
  await page.keyboard.press('Enter');
  await page.getByRole('article').getByText(question).waitFor(patience);
};
const reload = async (page: Page) => {
  await page.evaluate(() => {
    // The mark goes away with the old document. Waiting until it is missing proves that the new
    // page is there; otherwise the next step could still find what the old one shows.
    Object.assign(globalThis, { isOldPage: true });
    location.reload();
  });
  await page.waitForFunction(() => !('isOldPage' in globalThis), undefined, patience);
};

// Two starts of the application.
test('a run is one whole conversation, however often it is left; a schedule goes on without Vesk', async () => {
  // Disposal runs backwards: the application ends first, then the cloud, and the folder goes last,
  // when nobody writes to it any more.
  await using folder = await temporaryFolder();
  await using stack = new AsyncDisposableStack();
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  const userDataPath = join(folder.path, 'data');
  // Searches the records as JSON text, so a question with quotation marks would not be found as it
  // was asked.
  const hasHeard = async (question: string) =>
    JSON.stringify(await cloud.control.readRecords('conversation-messages', email)).includes(
      question,
    );
  // At the end of this block the first application is disposed of, before another one starts on
  // the same data folder.
  {
    await using application = await startSignedIn({ cloud, userDataPath });
    const page = await application.page('main');
    await openStudio(page);
    await cardOf(page, 'Risk radar').click(patience);
    await ask(page, 'Write a report of 3000 words about the harbor');
    // A second heading means that the long answer is well under way, so there is something to
    // stop.
    await page.getByRole('heading', { level: 2 }).nth(1).waitFor(patience);
    await page.getByRole('button', { name: 'Stop turn' }).click(patience);
    // The stopped answer counts too: it is the first of the three that are counted below.
    await answers(page).waitFor(patience);

    // Left before the answer has ended.
    await ask(page, 'And who leads Atlas pricing?');
    await openPastRuns(page);
    await page
      .getByRole('link', { name: /^Open run/ })
      .first()
      .click(patience);
    // The second answer has to arrive although the page was left right after the question.
    await answers(page).nth(1).waitFor(patience);
    const question = 'Write a report of 500 words about the antenna';
    await ask(page, question);
    // What a page takes along when it goes is a question with a button.
    await expect.poll(() => hasHeard(question), patience).toBe(true);
    await reload(page);
    await answers(page).nth(2).waitFor(patience);
    await expect.poll(() => page.getByRole('progressbar').count(), patience).toBe(0);
    // The report, the pricing and the antenna make three. A question sent again by the reload
    // would make four, a lost one two.
    expect(await page.getByLabel('You said:').count()).toBe(3);

    await openStudio(page);
    await page.getByRole('button', { name: 'About Risk radar' }).click({ force: true });
    await page.getByRole('button', { name: 'Add a new schedule' }).click(patience);
    await page.getByLabel('Input').fill('Only the harbor buoy');
    await page.getByRole('button', { name: 'Save' }).click(patience);
    // Back where the schedule was asked for.
    await page.getByRole('dialog').getByText('Only the harbor buoy').waitFor(patience);
    await page.keyboard.press('Escape');

    // The cloud never hears of this question, and Vesk has no time to end.
    await cloud.control.setFault('/web-grpc/2/context_engine.AgenticApps/RunApp', {
      kind: 'delay',
      milliseconds: 600_000,
      times: 1,
    });
    await cardOf(page, 'Risk radar').click(patience);
    // The delay of ten minutes is longer than the three of `patience`, so no answer can come while
    // the test waits here.
    await ask(page, 'How deep is the harbor?');
    await reload(page);
    await page.getByText('How deep is the harbor?').waitFor(patience);
    // SIGKILL can't be caught, so the next start finds only what was stored before this moment.
    for (const id of await application.processIds()) process.kill(id, 'SIGKILL');
  }
  // The question may have been on its way so shortly that the fault is still to come.
  await cloud.control.clearFaults();
  // Nothing of the application runs now, so the scheduled run can't come from it.
  await cloud.control.makeSchedulesDue(email);
  // Not `startSignedIn`: the account has to come from the data folder of the first start.
  await using application = await startApplication({ cloud, userDataPath });
  const page = await application.page('main');
  await openPastRuns(page);
  await page
    .getByRole('link', { name: /^Open run.*, Scheduled run$/ })
    .first()
    .click(patience);
  await page.getByRole('article').getByText('Only the harbor buoy').waitFor(patience);
  await answers(page).waitFor(patience);

  await openStudio(page);
  await cardOf(page, 'Risk radar').click(patience);
  await page.getByText('How deep is the harbor?').waitFor(patience);
  await page.getByRole('button', { name: 'Retry' }).click(patience);
  // The run that was cut off must end with a single answer, as this wait fails if there are
  // several.
  await answers(page).waitFor(patience);

  // Runs outlive their agent.
  await openStudio(page);
  await page.getByRole('button', { name: 'Delete Risk radar' }).click({ force: true });
  await page.getByRole('button', { name: 'Delete', exact: true }).click(patience);
  await cardOf(page, 'Risk radar').waitFor({ ...patience, state: 'detached' });
  await openPastRuns(page);
  await page
    .getByRole('link', { name: /^Open run/ })
    .first()
    .click(patience);
  // This run may hold several answers, hence `first`.
  await answers(page).first().waitFor(patience);
});

// Two people at their machines.
test('whoever gets an agent runs it and can’t change it, until the owner lets them', async () => {
  await using stack = new AsyncDisposableStack();
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  {
    await using application = await startSignedIn({ cloud });
    const page = await application.page('main');
    await openStudio(page);
    await cardOf(page, 'Risk radar').click(patience);
    await page.getByRole('button', { name: 'Share agent' }).click(patience);
    const dialog = page.getByRole('dialog');
    // The field has the keyboard.
    await dialog.getByText('maya.lindqvist@brightwater.example').waitFor(patience);
    await page.keyboard.type('oliver.ashworth@brightwater.example stranger@elsewhere.example ');
    await dialog.getByRole('button', { name: 'Share', exact: true }).click(patience);
    // One address is refused and the other still added: the list isn't taken or turned down as a
    // whole.
    const denied = dialog.getByText(/^We couldn’t add these people: stranger@elsewhere.example$/);
    await denied.waitFor(patience);
    await dialog.getByRole('button', { name: 'Oliver Ashworth: Can use' }).waitFor(patience);
  }
  const colleague = 'oliver.ashworth@brightwater.example';
  await using application = await startSignedIn({ cloud, email: colleague });
  const page = await application.page('main');
  await openStudio(page);
  const shared = page.getByRole('region', { name: 'Shared with you' });
  const card = shared.getByRole('button', { name: 'Risk radar', exact: true });
  await card.waitFor(patience);
  // `count` doesn't wait, so it means something only after the card is there.
  expect(await shared.getByRole('button', { name: 'Edit Risk radar' }).count()).toBe(0);
  await card.click();
  await page.getByRole('button', { name: 'Run', exact: true }).click(patience);
  await answers(page).waitFor(patience);
  expect(await page.getByRole('button', { name: /Modify|Share agent/ }).count()).toBe(0);

  // Takes what stands between `agents/` and the next slash: `#/agents/abc/runs` gives `abc`.
  const [, appId = ''] = /agents\/([^/]+)/.exec(page.url()) ?? [];
  const owner = await connectAs(cloud);
  const share = (role: 'editor' | 'viewer') =>
    owner.callRoute('contextEngineAgenticAppsShareApp', {
      app_id: appId,
      access_level: { '.tag': 'invited' },
      members_to_add: [{ hvk_account_id: 'account-oliver-ashworth', role: { '.tag': role } }],
    });
  await owner.callRoute('contextEngineAgenticAppsShareApp', {
    app_id: appId,
    access_level: { '.tag': 'invited' },
    members_to_remove: [colleague],
  });
  // The page was opened while access was still there, so it learns of the loss only by asking.
  await ask(page, 'Only Atlas');
  const isGone = page.getByText('This agent doesn’t exist, or you don’t have access to it.');
  await isGone.waitFor(patience);
  await share('viewer');
  await page.getByRole('button', { name: 'Retry' }).click(patience);
  await isGone.waitFor({ ...patience, state: 'detached' });

  await share('editor');
  await page.evaluate((id) => {
    location.hash = `#/agents/${id}`;
  }, appId);
  const wish = 'Also name the colleague to ask';
  // Written as an editor, sent as a viewer: the field is still there when the right to use it is
  // gone. The wish must stay in the conversation beside the refusal.
  await page.getByPlaceholder('Prompt to modify the agent').fill(wish, patience);
  await share('viewer');
  await page.keyboard.press('Enter');
  await page.getByRole('alert').getByText('You can no longer change this agent').waitFor(patience);
  await page.getByRole('article').getByText(wish).waitFor(patience);
});
