/*
 * Tests that an item holds only one comment, with the real hook, card and thread query on top of a
 * stubbed comments service. A small page connects them: the button starts a draft, the card edits
 * it, and the hook posts or refuses it. In one test a comment by somebody else arrives through the
 * stream during writing; in the other the user's own comment is posted.
 */
import { NEVER, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { StackCommentThread } from '#api/records/stack.ts';
import type { StackThreadsChange } from '#services/comments2/contract.ts';
import {
  openStackPage,
  StackPage,
  sampleStack,
  shareId,
} from '../../stacks/testing/stack-page.tsx';
import { StackPageContext } from '../page/stack-page-context.ts';
import { CommentsContext } from './comments-context.ts';
import { StackCommentCard } from './stack-comment-card.tsx';
import { useCommentThreads } from './use-comment-threads.ts';
import { useStackItemComment } from './use-stack-item-comment.ts';

const patiently = { timeout: 20_000 };

/**
 * The output shows the stored comment even while a draft covers it, so a test can tell that it has
 * arrived.
 */
function ItemComment() {
  const only = useStackItemComment('k1');
  // The draft goes first, so a comment that arrives meanwhile doesn't take the input away from the
  // user.
  const shown = only.draft ?? only.comment;
  return (
    <>
      <button type="button" onClick={() => only.onToggleComment({ display_name: 'Maya' })}>
        Comment
      </button>
      <output data-testid="comment">{only.comment?.content}</output>
      {shown && <StackCommentCard key={shown.id} comment={shown} itemId="k1" only={only} />}
    </>
  );
}

function Page() {
  const facts = { stack: sampleStack, shareId, mayEdit: true, isPublicPreview: false };
  return (
    <StackPageContext value={{ ...facts, scroller: null, edited: { stack: sampleStack } }}>
      <CommentsContext value={useCommentThreads(shareId, false)}>
        <ItemComment />
      </CommentsContext>
    </StackPageContext>
  );
}

test('an item takes one comment, also when somebody else was faster', async () => {
  using run = openStackPage();
  const threads = new Subject<StackThreadsChange>();
  const addStackComment = vi.fn(async () => 'c1');
  run.main.provide('comments2', {
    listStackThreads: async () => ({ threads: [], zelt_info: {} }),
    threadsObservable: () => threads,
    resetSubscribedStackSharingId: () => {},
    hasUnsent: async () => false,
    addStackComment,
  });
  // Sends a whole new list through the stream, as the hook expects. The list stub still answers
  // with no threads, so "Theirs" exists only in the query cache.
  const others = (content: string) => {
    const thread = { id: 't', stack_item_id: 'k1', comments: [{ id: 'c2', content }] };
    threads.next({ stackSharingId: shareId, data: { threads: [thread], zelt_info: {} } });
  };
  await render(<Page />, { wrapper: StackPage });
  await page.getByRole('button', { name: 'Comment' }).click();
  await userEvent.keyboard('Mine');
  // A Subject drops what it emits before anybody subscribes, so without this wait "Theirs" could
  // be lost.
  await vi.waitFor(() => expect(threads.observed).toBe(true), patiently);
  others('Theirs');
  await expect.element(page.getByTestId('comment')).toHaveTextContent('Theirs');
  // The refusal comes before the service is asked, as the uncalled stub shows below. It also
  // causes no refetch, which would replace "Theirs" with the empty list.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Can’t add more than one comment.')).toBeVisible();
  await expect.element(page.getByRole('textbox')).toHaveValue('Mine');
  expect(addStackComment).not.toHaveBeenCalled();
  // Escape gives up the draft, and the card of the stored comment takes its place.
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('article')).toHaveTextContent('Theirs');
});

test('a comment is written where there is none', async () => {
  using run = openStackPage();
  let threads: StackCommentThread[] = [];
  // Stores what it is given, so that the refetch after the successful change returns the new
  // comment.
  const addStackComment = vi.fn(async (_shareId: string, itemId: string, content: string) => {
    threads = [{ id: 't', stack_item_id: itemId, comments: [{ id: 'c1', content }] }];
    return 'c1';
  });
  run.main.provide('comments2', {
    listStackThreads: async () => ({ threads, zelt_info: {} }),
    threadsObservable: () => NEVER,
    resetSubscribedStackSharingId: () => {},
    hasUnsent: async () => false,
    addStackComment,
  });
  await render(<Page />, { wrapper: StackPage });
  await page.getByRole('button', { name: 'Comment' }).click();
  await userEvent.keyboard('Who signs?{Enter}');
  await expect.element(page.getByTestId('comment')).toHaveTextContent('Who signs?');
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
  // No thread id is passed, because the item has no thread yet.
  expect(addStackComment).toHaveBeenCalledExactlyOnceWith(shareId, 'k1', 'Who signs?');
});
