/*
 * Lets an item hold a single comment that is written, changed and removed in place. The stored
 * comment comes from the comments context, while drafts lie in one atom by item id, so each use of
 * the hook for an item sees the same draft. Posting and deleting go to the service first, then
 * report an event, then have the threads fetched again.
 */
import { atom, useAtom } from 'jotai';
import type { StackCommentRecord } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  stackCommentAddEvent,
  stackCommentDeleteEvent,
  stackCommentEditEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { useComments } from './comments-context.ts';
import { commentsOf, commentThreadsKey } from './use-comment-threads.ts';

const log = tagged('use-stack-item-comment');

/** The item has its comment already. */
export class DuplicateCommentError extends Error {
  override name = 'DuplicateCommentError';
}

/** By item id: comments that are being written, wherever the item is shown. */
const draftsAtom = atom<Readonly<Record<string, StackCommentRecord>>>({});

/** An item with one comment at most, where there is no room for a whole thread. */
export function useStackItemComment(itemId: string) {
  const { stack, shareId } = useStackPage();
  const { threadOf } = useComments();
  const report = useStackEventReporter(stack);
  const [drafts, setDrafts] = useAtom(draftsAtom);
  const comment = commentsOf(threadOf(itemId))[0];
  const draft = drafts[itemId];
  const canToggleCommentIcon = !comment && !draft;

  // Takes this item's key out and keeps the drafts of the others.
  const onCancelComment = () => setDrafts(({ [itemId]: _, ...others }) => others);
  const refresh = () => queryClient.invalidateQueries({ queryKey: commentThreadsKey(shareId) });

  async function onPostComment(content: string, commentId?: string): Promise<void> {
    // An empty text, or an edit that changes nothing, ends here without a request, and a draft
    // stays open.
    if (!content || (commentId && comment?.content === content)) return;
    // A new comment comes without an id, so an existing one stops it; an edit passes when its id
    // is that of the comment shown.
    if (comment && comment.id !== commentId) {
      const message = 'Attempted to save draft comment when a comment already exists on the item';
      log.infoRemoteNoPii(message);
      throw new DuplicateCommentError(message);
    }
    const service = getp('comments2');
    if (commentId) await service.editStackComment(shareId, itemId, commentId, content);
    else await service.addStackComment(shareId, itemId, content);
    const build = commentId ? stackCommentEditEvent : stackCommentAddEvent;
    report(build({ featureLine: 'stacks' }));
    // The draft goes last: the item would otherwise show neither draft nor comment until the
    // threads have come. When the request fails, this isn't reached and the draft stays.
    await refresh();
    onCancelComment();
  }

  async function onDeleteComment(commentId: string): Promise<void> {
    await getp('comments2').deleteStackComment(shareId, commentId);
    report(stackCommentDeleteEvent({ featureLine: 'stacks' }));
    await refresh();
  }

  return {
    canToggleCommentIcon,
    comment,
    draft,
    onCancelComment,
    onDeleteComment,
    onPostComment,
    onToggleComment(author: StackCommentRecord['author']) {
      // A draft that is already open isn't replaced by an empty one.
      if (!canToggleCommentIcon) return;
      const permissions = { can_edit: true, can_delete: true };
      setDrafts((all) => ({ ...all, [itemId]: { content: '', author, permissions } }));
    },
  };
}
