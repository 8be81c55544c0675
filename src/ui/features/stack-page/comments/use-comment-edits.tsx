/*
 * Carries out changes to comments and tells the user how they went. They all pass through `run`,
 * which shows a snackbar, refreshes the thread query after a success and turns the outcome into a
 * boolean. Callers use that answer to decide whether an input or a dialog may close.
 */
import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { SnackbarTone } from '#ui/design/snackbar/snackbar-parts.tsx';
import {
  isLostForGood,
  keepForCopying,
  stackCommentAddEvent,
  stackCommentDeleteEvent,
  stackCommentEditEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { commentThreadsKey } from './use-comment-threads.ts';
import { DuplicateCommentError } from './use-stack-item-comment.ts';

/**
 * Message keys in the order success, failure; `run` takes them apart by position.
 */
const added = ['stack_comments_add_comment_success', 'stack_comments_failed_to_add'] as const;
const updated = ['stack_comments_edit_comment_success', 'stack_comments_failed_to_update'] as const;
const deleted = [
  'stack_comments_delete_comment_success',
  'stack_comments_failed_to_delete',
] as const;

/**
 * What can be done with comments. Each answers whether it is done with, which the user has been told: what nobody
 * will take can be copied elsewhere.
 */
export function useCommentEdits() {
  const { stack, shareId } = useStackPage();
  const report = useStackEventReporter(stack);

  // `text` is what the user wrote. With it, an error that `isLostForGood` accepts answers true,
  // because the text has been put aside for copying. Without it, as for `save` and `remove`, a
  // failed change answers false.
  async function run(
    change: () => Promise<unknown>,
    [success, failure]: readonly [PlainMessageKey, PlainMessageKey],
    text?: string,
  ): Promise<boolean> {
    try {
      await change();
    } catch (error) {
      // The service has reported it.
      const isSecond = error instanceof DuplicateCommentError;
      // A second comment on an item that takes only one gets its own message, whatever the change
      // was.
      const title = t(isSecond ? 'stack_comments_failed_duplicate_comment' : failure);
      showSnackbar({ title, accessory: <SnackbarTone tone="alert" /> });
      if (!text || !isLostForGood(error)) return false;
      // Its field may have gone with the stack.
      keepForCopying(text);
      return true;
    }
    // A deletion is never announced as sent later, so the service isn't even asked. The question
    // covers the whole stack, not just this change.
    const isKept = success !== deleted[0] && (await getp('comments2').hasUnsent(shareId));
    showSnackbar(
      isKept
        ? { title: t('sent_later') }
        : { title: t(success), accessory: <SnackbarTone tone="success" /> },
    );
    // Awaited so that the threads on screen have been refetched before the caller closes its
    // input; otherwise the card could briefly show the old text.
    await queryClient.invalidateQueries({ queryKey: commentThreadsKey(shareId) });
    return true;
  }

  return {
    /** For a change that somebody else makes and reports. */
    save: (change: () => Promise<unknown>, isNew: boolean) => run(change, isNew ? added : updated),
    async add(itemId: string, text: string, threadId: string | undefined): Promise<boolean> {
      const isAdded = await run(
        () => getp('comments2').addStackComment(shareId, itemId, text, threadId),
        added,
        text,
      );
      if (isAdded) report(stackCommentAddEvent({ featureLine: 'stacks' }));
      return isAdded;
    },
    async edit(itemId: string, commentId: string, text: string): Promise<boolean> {
      const isEdited = await run(
        () => getp('comments2').editStackComment(shareId, itemId, commentId, text),
        updated,
        text,
      );
      if (isEdited) report(stackCommentEditEvent({ featureLine: 'stacks' }));
      return isEdited;
    },
    async remove(commentId: string): Promise<boolean> {
      const isRemoved = await run(
        () => getp('comments2').deleteStackComment(shareId, commentId),
        deleted,
      );
      if (isRemoved) report(stackCommentDeleteEvent({ featureLine: 'stacks' }));
      return isRemoved;
    },
  };
}
