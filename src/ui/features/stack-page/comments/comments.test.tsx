/*
 * Two browser tests drive the comments panel on a whole stack page, with stubbed service calls.
 * The first takes one thread through reading, drafting, posting, editing and deleting; its steps
 * share the page, so each relies on the focus and the open panel that the step before left behind.
 * The second takes an item out of the stack while a comment on it is being written. Both check
 * what reaches the service as well as what is on screen.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { StackCommentThread } from '#api/records/stack.ts';
import { stackDetails } from '#ui/features/stacks/entry.ts';
import { patiently, sampleItem, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';

const item = (id: string, name: string) => sampleItem(id, { custom_name: name });

test('comments are read, written, changed and deleted beside their item', async () => {
  const comment = {
    id: 'c1',
    content: 'Who signs?',
    author: { display_name: 'Mei Tanaka' },
    permissions: { can_edit: true, can_delete: true },
  };
  // The stubs below replace this array, and `listStackThreads` reads the variable at each call, so
  // the refetch after a change gets the new state.
  let threads: StackCommentThread[] = [
    { id: 't1', stack_item_id: 'k1', read: false, comments: [comment] },
  ];
  const addStackComment = vi.fn(async (..._added: unknown[]) => 'c2');
  const editStackComment = vi.fn(async (..._edited: unknown[]) => 'c1');
  using shown = await showStackPage(sampleStack, [item('k1', 'Contract'), item('k2', 'Plan')], {
    comments: {
      addStackComment,
      editStackComment,
      listStackThreads: async () => ({ threads, zelt_info: {} }),
      async markStackThreadRead() {
        threads = threads.map((thread) => ({ ...thread, read: true }));
      },
      async deleteStackComment() {
        threads = [];
        return '';
      },
    },
  });
  const comments = page.getByRole('button', { name: 'Comments' }).first();
  await comments.click();
  const summary = page.getByText('1 thread • 1 unread');
  await expect.element(summary).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(summary).not.toBeInTheDocument();
  await comments.click();
  const thread = page.getByRole('button', { name: /Contract Mei Tanaka/ });
  await thread.click();
  await expect.element(page.getByText('Who signs?')).toBeVisible();
  // No click marks the thread as read. The panel does it in an effect once the thread is shown, so
  // the test has to wait for it.
  await vi.waitFor(() => expect(threads[0]?.read).toBe(true), patiently);

  const field = page.getByPlaceholder('Add comment');
  await userEvent.fill(field, 'Never');
  await userEvent.keyboard('{Escape}');
  await comments.click();
  await thread.click();
  // Nothing clicks the field first. The composer takes the focus when it mounts and puts the caret
  // at the end, so the kept "Never" and " mind" make "Never mind".
  await userEvent.keyboard(' mind');
  await expect.element(field).toHaveValue('Never mind');
  // Tab leads from the field to Cancel. Both buttons vanish with the text, so the focus must be
  // back in the field afterwards.
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveValue('');
  // The spaces are there to be trimmed: " Maya " is sent as "Maya", together with the id of the
  // thread that the item already has.
  await userEvent.fill(field, ' Maya ');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Comment added.')).toBeVisible();
  expect(addStackComment.mock.calls).toEqual([['share-1', 'k1', 'Maya', 't1']]);

  const card = page.getByRole('article', { name: 'Mei Tanaka' });
  await card.hover();
  await card.getByRole('button', { name: 'Edit' }).click();
  // The text is unchanged, so this Enter ends the editing without a service call and returns the
  // focus to the Edit button. The next Enter presses that button again.
  await userEvent.keyboard('{Enter}');
  await expect.element(card.getByRole('button', { name: 'Edit' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  // Only the next call fails. The input must stay open with its text, so that a second Enter sends
  // the same text and succeeds.
  editStackComment.mockRejectedValueOnce(new Error('No'));
  await userEvent.keyboard('{Shift>}{Enter}{/Shift}Soon{Enter}');
  await expect.element(page.getByText('Couldn’t update comment', { exact: false })).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Comment updated.')).toBeVisible();
  expect(editStackComment.mock.lastCall).toEqual(['share-1', 'k1', 'c1', 'Who signs?\nSoon']);

  // The item can't go without a question as long as somebody has said something about it.
  await page
    .getByText('Contract')
    .first()
    .click({ modifiers: ['Control'] });
  await userEvent.keyboard('{Delete}');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await card.hover();
  await card.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  // The edit stub leaves `threads` alone, so the card still read "Who signs?" until the deletion
  // emptied the list.
  await expect.element(page.getByText('Who signs?')).not.toBeInTheDocument();
  expect(shown.removed).toEqual([]);
  await page.getByRole('button', { name: 'Remove from Stack' }).click();
  await vi.waitFor(() => expect(shown.removed).toEqual([['k1']]), patiently);
});

test('who comments on an item that a colleague takes out is told, and keeps the text', async () => {
  const addStackComment = vi.fn(async () => 'c1');
  using _ = await showStackPage(sampleStack, [item('k3', 'Offer'), item('k4', 'Plan')], {
    comments: { addStackComment },
  });
  await page.getByText('Offer').hover();
  await page.getByRole('row').getByRole('button', { name: 'Comments' }).first().click();
  const field = page.getByPlaceholder('Add comment');
  await userEvent.fill(field, 'Who signs?');
  // The comment stays while the user looks at another item.
  await page.getByRole('complementary').getByRole('button', { name: 'Close' }).click();
  await page.getByText('Offer').hover();
  await page.getByRole('row').getByRole('button', { name: 'Comments' }).first().click();
  await expect.element(field).toHaveValue('Who signs?');
  const post = page.getByRole('button', { name: 'Post' });
  await expect.element(post).toBeEnabled();
  // Dropping the first item removes "Offer" and leaves "Plan", while the panel still has the id of
  // the item that went.
  stackDetails.change('share-1', (detail) => ({ ...detail, items: detail.items.slice(1) }));
  await expect.element(page.getByText('This link has been deleted')).toBeVisible();
  await expect.element(post).toBeDisabled();
  // Enter doesn't go through the disabled button, so this checks the guard in the composer's own
  // `post`.
  await userEvent.type(field, '{Enter}');
  await expect.element(field).toHaveValue('Who signs?');
  expect(addStackComment).not.toHaveBeenCalled();
});
