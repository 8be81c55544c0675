/*
 * Tests feedback from the written report to the closing of its dialog, against mocked services.
 * The `hvk-api` mock stands for the cloud: it records in `sent` what it accepts, fails while
 * `isCloudThere` is false, and waits as long as `cloudAnswers` is pending. One test calls
 * `submitFeedback` directly to read the finished report; the others work through the dialog as a
 * user would. These three variables are put back before each test, while the feedback parameters
 * are not.
 */
import { of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { nuxChecklistId } from '#ui/page/onboarding/first-steps.ts';
import { FeedbackModal } from './feedback-modal.tsx';
import { resetFeedbackParams } from './feedback-parameters.ts';
import { openFeedback } from './open-feedback.tsx';
import { submitFeedback } from './submit-feedback.ts';
import { supportSiteId } from './support-links.ts';

const account: Account = {
  account_id: 'account-maya',
  uid: '41',
  public_account_id: btoa('public-maya'),
  email: 'maya@brightwater.example',
  name: { given_name: 'Maya', surname: 'Lindqvist' },
  team: { id: 'team-1' },
};
const sent: Record<string, unknown>[] = [];
let isCloudThere = true;
let cloudAnswers = Promise.resolve();
const main = startTestProcess();
main.provide('vesk-auth', {
  getCurrentAccount: async () => account,
  listenForSignIn: () => of({ status: 'complete', isSignedIn: true, account }),
});
// The second connection has no name to show, and the report is expected to list "Jira" alone.
main.provide('vesk-connectors', {
  getConnections: async () => [{ branding: { display_name: 'Jira' } }, {}] as never,
});
// The comma in the value is deliberate: the flags go out as comma-separated lines, so this one has
// to arrive in quotes.
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    { featureName: 'one', source: 'quenmar', value: 'a,b' },
  ],
});
// One of the three questions fails, to show that a report still goes out and says which fact could
// not be read.
main.provide('onboarding', {
  getFirstLoginTime: async () => Date.UTC(2026, 0, 2),
  isUsersDay0: async () => {
    throw new Error('away');
  },
  getHasSeenCorvaneHomepageAnimation: async () => true,
});
main.provide('continuous-onboarding', {
  getOnboardingChecklist: async (id) =>
    id === nuxChecklistId
      ? [
          { moduleId: 'apps', milestoneKeys: [], isComplete: true },
          { moduleId: 'chat', milestoneKeys: [], isComplete: false },
        ]
      : undefined,
});
main.provide('hvk-api', {
  callApiV2: (async (_route: string, argument: Record<string, unknown>) => {
    // The order matters: wait first, then look at the switch, then record. A refused report
    // therefore never gets into `sent`.
    await cloudAnswers;
    if (!isCloudThere) throw new Error('away');
    sent.push(argument);
    return { jira_issue_info: { issue_key: 'KVD-1' } };
  }) as never,
});
const saveRelevanceSnapshot = vi.fn(async (_traceId: string) => {});
main.provide('relevance-snapshot', { saveRelevanceSnapshot });
setEnvironmentContext({
  surface: 'desktop',
  platform: 'win32',
  buildChannel: 'development',
  version: '1.2',
} as never);

beforeEach(() => {
  // Emptied in place, since the mock above holds on to this same array.
  sent.length = 0;
  isCloudThere = true;
  cloudAnswers = Promise.resolve();
});

test('a report says all that support would ask for', async () => {
  // Replaces whatever parameters were noted before. The list is written into the text as "a,b".
  resetFeedbackParams({ path: '/search_results', filters: ['a', 'b'] });
  const report = { title: 'Wrong date', body: 'It says May.', feedbackType: 'Bug' } as const;
  expect(await submitFeedback({ ...report, titlePrefix: '[DailySummary]' })).toEqual({
    success: true,
    jiraIssueKey: 'KVD-1',
  });
  // Checks the named fields only. The type comes before the caller's prefix in the title, and the
  // user id is the decoded form of the account's `public_account_id`.
  expect(sent[0]).toMatchObject({
    title: '[VeskFeedback | Bug] [DailySummary] Wrong date',
    sys_model: 'Windows',
    name: 'Maya Lindqvist',
    is_internal: false,
    growthbook_config: JSON.stringify({
      growthbookUserId: 'public-maya',
      featureFlagsCsv: 'name,value,override\none,"a,b",',
    }),
  });
  const text = String(sent[0]?.feedback);
  expect(text).toContain('*teamId*: team-1\n\n*connectors*: Jira\n*path*: /search_results\n');
  expect(text).toContain('*filters*: a,b\n');
  expect(text).toMatch(
    /logs\?query=%40uid%3A41%20service%3Avesk-desktop-development%20%40version%3A1.2&from_ts=/,
  );
  // The second report is at index 1, because `sent` is emptied between tests and not between
  // calls.
  await submitFeedback({ ...report, omitConnections: true, details: { sharingId: 's-1' } });
  expect(sent[1]?.feedback).not.toContain('Jira');
  expect(sent[1]?.feedback).toContain('\n*sharingId*: s-1\n');
  expect(supportSiteId()).toBe('win-desktop-support');
});

test('what was written stays when it can’t be sent, and goes with its picture when it can', async () => {
  const onClose = vi.fn();
  // The title is filled from the start, so it is the empty body that keeps the button disabled.
  const screen = await renderInTheme(<FeedbackModal defaultTitle="Slow" onClose={onClose} />);
  const send = screen.getByRole('button', { name: 'Send' });
  await expect.element(send).toBeDisabled();
  await screen.getByPlaceholder('Describe your feedback here.').fill('It takes a minute.');
  await screen.getByRole('button', { name: /Feedback type/ }).click();
  await screen.getByRole('menuitem', { name: 'Suggestion' }).click();

  // Gives the file straight to the input, as a test can't work the system's file chooser.
  const choose = (file: File) =>
    userEvent.upload(document.querySelector('input[type="file"]') as HTMLElement, file);
  // A refused file must leave the field usable, so a picture is chosen right after it.
  await choose(new File(['x'], 'notes.txt', { type: 'text/plain' }));
  await expect.element(screen.getByText(/Unsupported file type/)).toBeVisible();
  await choose(new File(['x'], 'page.png', { type: 'image/png' }));
  await expect.element(screen.getByText('page.png')).toBeVisible();

  isCloudThere = false;
  await send.click();
  await expect.element(screen.getByText(/Failed to submit feedback/)).toBeVisible();
  // A failed sending neither closes the dialog nor saves a snapshot.
  expect([onClose.mock.calls, saveRelevanceSnapshot.mock.calls]).toEqual([[], []]);
  isCloudThere = true;
  // Nothing is typed again in between: what arrives now is what the dialog has kept.
  await send.click();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce(), 20_000);
  // The makers find what the user has searched for last by the same id.
  const [, traceId] = /^trace_id: (.+)$/m.exec(String(sent[0]?.feedback)) ?? [];
  // Exactly one call, with the id from the report that arrived. The failed attempt had an id of
  // its own, which must not turn up here.
  await vi.waitFor(() => expect(saveRelevanceSnapshot.mock.calls).toEqual([[traceId]]));
  // The file holds the single letter "x", so its bare Base64 text shows that the head of the data
  // URL was taken off.
  expect(sent[0]).toMatchObject({ feedback_type: 'Suggestion', screenshot: btoa('x') });
  // Months count from zero in `Date.UTC`, so the mocked (2026, 0, 2) is the second of January.
  expect(sent[0]?.feedback).toContain(
    [
      'firstUseTimestamp: 2026-01-02T00:00:00.000Z',
      'nuxDay0: could not be read',
      'corvaneHomepageAnimation: seen',
      'nuxV2Checklist: [x] apps, [ ] chat',
    ].join('\n'),
  );
});

test('a report that arrives after the user has left closes no other dialog', async () => {
  // Holds the cloud's answer back until `resolve` is called, so that the other dialog can open
  // while the report is under way.
  const { promise, resolve } = Promise.withResolvers<void>();
  cloudAnswers = promise;
  const screen = await renderInTheme(<p>Page</p>);
  openFeedback({ defaultTitle: 'Slow' });
  await screen.getByPlaceholder('Describe your feedback here.').fill('It takes a minute.');
  await screen.getByRole('button', { name: 'Send' }).click();
  showModal(
    <Modal open>
      <Modal.Title>Elsewhere</Modal.Title>
    </Modal>,
  );
  // Registered as soon as the dialog is up, so it goes away even if an expectation below fails.
  onTestFinished(hideModal);
  // The report ends only now, and its closing step runs with the other dialog in view.
  resolve();
  await expect.element(screen.getByText(/^Thanks for your feedback/)).toBeVisible();
  await expect.element(screen.getByRole('dialog', { name: 'Elsewhere' })).toBeVisible();
});

test('a written report is given up only when the user says so', async () => {
  const onClose = vi.fn();
  // No default title is given, so the body alone makes this report a written one.
  const screen = await renderInTheme(<FeedbackModal onClose={onClose} />);
  const body = screen.getByPlaceholder('Describe your feedback here.');
  await body.fill('It takes a minute.');
  await userEvent.keyboard('{Escape}');
  await screen.getByRole('button', { name: 'Keep editing' }).click();
  await expect.element(body).toHaveValue('It takes a minute.');
  // Asked a second time after staying once: the first answer must not count for later attempts.
  await userEvent.keyboard('{Escape}');
  expect(onClose).not.toHaveBeenCalled();
  await screen.getByRole('button', { name: 'Discard' }).click();
  expect(onClose).toHaveBeenCalledOnce();
});
