import { concat, NEVER, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { openStackPage, StackPage } from '../../stacks/testing/stack-page.tsx';
import { PublishedContentPage } from './published-content-page.tsx';
import { EditVerificationDialog } from './verification-dialogs.tsx';

/**
 * For waits that may take longer than the default timeout allows.
 */
const patiently = { timeout: 20_000 };
// A message left over from one test could otherwise satisfy the next one that looks for the same
// text.
beforeEach(() => hideSnackbar());

/**
 * The sharing id differs from the namespace id, so an expectation can tell which of the two was
 * sent. The user owns the stack by default, which makes it one that may be published.
 */
const stack = (name: string, more: Partial<Stack> = {}): Stack => ({
  namespace_id: name,
  sharing_id: `share-${name}`,
  permission: { '.tag': 'owner' },
  stack_data: { name },
  ...more,
});
const published = (name: string, ms: number): Stack =>
  stack(name, { publish_data: { is_published: true, ts_ms: ms } });

/**
 * Renders the page with `own` as the user's stacks. Bind the result with `using`: the run is then
 * disposed of at the end of the test, even when an expectation fails.
 */
async function openPage(own: Stack[]) {
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage();
  // Read anew at each call, so an answer set in the middle of a test counts from the next call on.
  // A route without an entry is answered with an empty object, and an entry that throws makes the
  // call reject.
  const answers: Record<string, (argument: never) => unknown> = {};
  const call = vi.fn(async (route: string, argument: never) => answers[route]?.(argument) ?? {});
  run.main.provide('hvk-api', { callApiV2: call as never });
  run.main.provide('stacks', {
    // Emits the stacks once and then stays open, as a live observation would, instead of
    // completing.
    observeStacks: () => concat(of(own), NEVER),
    observeStackItems: () => NEVER,
  });
  await render(<PublishedContentPage />, { wrapper: StackPage });
  const sent = (route: string) => call.mock.calls.filter(([name]) => name === route);
  return { answers, sent, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

test('a stack is shown to the company and hidden again; its list survives a failure', async () => {
  using open = await openPage([published('Old', 1), published('New', 2), stack('Plans')]);
  const names = () =>
    page
      .getByRole('rowheader')
      .elements()
      .map((cell) => cell.textContent);
  // Sorted by date at first: 1 comes before 2.
  await expect.poll(names).toEqual(['Old', 'New']);
  // A newly selected column starts ascending, so "new" now comes before "old".
  await page.getByRole('columnheader', { name: 'Content' }).getByRole('button').click();
  expect(names()).toEqual(['New', 'Old']);

  await page.getByRole('button', { name: 'Publish' }).click();
  const dialog = page.getByRole('dialog');
  // What is published already isn't offered again.
  expect(dialog.getByRole('button', { name: 'Old' }).query()).toBeNull();
  await dialog.getByRole('button', { name: 'Plans' }).click();
  // From here on loading the list fails, while publishing itself still succeeds.
  open.answers.stacksListPublishedContent = () => {
    throw Object.assign(new Error('No'), { status: 409, error: {} });
  };
  await dialog.getByRole('button', { name: 'Publish' }).click();
  await expect.element(page.getByText('Plans published successfully')).toBeVisible();
  expect(open.sent('stacksPublishStack')).toEqual([
    ['stacksPublishStack', { stack_id: 'share-Plans' }],
  ]);
  // The failed reload has neither emptied nor reordered the table.
  expect(names()).toEqual(['New', 'Old']);

  // The same throwing answer now serves for unpublishing, too. The number of list calls so far is
  // noted to see that another one follows the failure.
  open.answers.stacksUnpublishStack = open.answers.stacksListPublishedContent;
  const lists = open.sent('stacksListPublishedContent').length;
  await page.getByRole('button', { name: 'Unpublish: Old' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Unpublish' }).click();
  await expect
    .element(page.getByText('We couldn’t unpublish “Old”.', { exact: false }))
    .toBeVisible();
  // The cloud may have done it all the same.
  await vi.waitFor(
    () => expect(open.sent('stacksListPublishedContent').length).toBeGreaterThan(lists),
    patiently,
  );
});

test('what colleagues vouch for is changed and taken back', async () => {
  using open = await openPage([]);
  const curation = { created_by: { display_name: 'Ada Quist' }, exact_queries: ['holidays'] };
  open.answers.nzqGetCurations = () => ({
    results: [
      { query_result: { '.tag': 'search_result', uuid: 'u', title: 'Handbook' }, curation },
    ],
    cursor: '',
  });
  await page.getByRole('tab', { name: 'Verified content' }).click();
  await page.getByRole('button', { name: 'Edit verification: Handbook' }).click();
  open.answers.nzqUpdateCuration = () => ({ success: true, curation });
  // One query per line: spaces around "leave" are trimmed, the blank line is dropped and the
  // second "leave" counts as a duplicate, which makes two queries out of four lines.
  await userEvent.fill(page.getByRole('textbox'), 'holidays\n leave \n\nleave');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.element(page.getByText('Verification saved')).toBeVisible();
  expect(open.sent('nzqUpdateCuration')[0]?.[1]).toMatchObject({
    exact_queries: ['holidays', 'leave'],
  });

  // What is saved after the user has closed the dialog doesn't close the next one.
  const late = Promise.withResolvers<unknown>();
  // Leaves the save pending, so that the dialog can be cancelled and opened again before the
  // answer comes.
  open.answers.nzqUpdateCuration = () => late.promise;
  const edit = page.getByRole('button', { name: 'Edit verification: Handbook' });
  await edit.click();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  // Removes the message of the first save; otherwise the wait below would be satisfied by it.
  hideSnackbar();
  await edit.click();
  late.resolve({ success: true, curation });
  await expect.element(page.getByText('Verification saved')).toBeVisible();
  // Also the proof that the second dialog is still open: its button couldn't be clicked otherwise.
  await page.getByRole('button', { name: 'Cancel' }).click();

  await page.getByRole('button', { name: 'Remove verification: Handbook' }).click();
  // A refusal inside an answer that arrived, not a rejected call; it must be reported to the user
  // all the same.
  open.answers.nzqDeleteCuration = () => ({ success: false });
  const remove = page.getByRole('dialog').getByRole('button', { name: 'Remove' });
  await remove.click();
  await expect
    .element(page.getByText('We couldn’t remove the verification.', { exact: false }))
    .toBeVisible();
  open.answers.nzqDeleteCuration = () => ({ success: true });
  // Clicked in the same dialog, which therefore has to stay open after the failure.
  await remove.click();
  // The answer for the list still contains Handbook, so the row has to go without that answer's
  // help.
  await expect.element(page.getByText('No verified content yet'), patiently).toBeVisible();
});

test('somebody is the first to vouch for something', async () => {
  using open = await openPage([]);
  const onSaved = vi.fn();
  const content = { uuid: 'u', title: 'Handbook', connectorName: 'drive' };
  // Rendered beside the page, which serves here only to provide the services. The content comes
  // without a curation, so saving has to create one instead of updating it.
  await render(<EditVerificationDialog content={content} onClose={() => {}} onSaved={onSaved} />, {
    wrapper: StackPage,
  });
  const curation = { exact_queries: ['holidays'] };
  open.answers.nzqCreateCuration = () => ({ success: true, curation });
  await userEvent.fill(page.getByRole('textbox'), 'holidays');
  await page.getByRole('button', { name: 'Save' }).click();
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledExactlyOnceWith(curation), patiently);
  // Only the queries are compared; the request may carry other fields as well.
  expect(open.sent('nzqCreateCuration')[0]?.[1]).toMatchObject(curation);
});
