/*
 * Loads a stack's comment threads through a query and keeps them current from the service's stream
 * of changes. The list call fills the cache entry, the stream overwrites it, and a memo derives
 * from it the threads with comments and a lookup by item. Code that changes comments refreshes
 * them by invalidating the same key.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import type { StackCommentRecord, StackCommentThread } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { StackCommentThreads } from '#services/comments2/contract.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';

export const commentThreadsKey = (shareId: string) => ['stackThreads', shareId] as const;

export interface CommentThreads {
  /** The threads that have a comment. */
  threads: readonly StackCommentThread[];
  /** Finds a thread by the id of its item. */
  threadOf: (itemId: string | undefined) => StackCommentThread | undefined;
}

/** The comments on the items of a stack. They follow what others write. */
export function useCommentThreads(shareId: string, isVisitor: boolean): CommentThreads {
  const queryKey = commentThreadsKey(shareId);
  const { data, isError } = useQuery<StackCommentThreads>({
    queryKey,
    queryFn: () => getp('comments2').listStackThreads(shareId, ...(isVisitor ? [true] : [])),
    enabled: shareId !== '' && !isTemporaryId(shareId),
    // Only the stack whose comments were listed last is followed: what is known of others grows old.
    staleTime: 0,
  });

  useEffect(() => {
    if (!shareId) return;
    const following = followStream(() => get('comments2').threadsObservable()).subscribe({
      // Stored under the id that the change carries, not the current `shareId`, so a late change
      // can't land in another stack's list.
      next: ({ stackSharingId, data: threads }) =>
        queryClient.setQueryData(commentThreadsKey(stackSharingId), threads),
      error: () => {},
    });
    // Runs when the stack changes as well as on unmount. Nobody waits for the reset, and its
    // failure is ignored.
    return () => {
      following.unsubscribe();
      getp('comments2')
        .resetSubscribedStackSharingId()
        .catch(() => {});
    };
  }, [shareId]);

  useEffect(() => {
    if (isError) showSnackbar({ title: t('stack_comments_failed_to_load') });
  }, [isError]);

  return useMemo(() => {
    const threads = data?.threads?.filter(({ comments = [] }) => comments.length > 0) ?? [];
    // If two threads name the same item, the lookup finds the later one, while `threads` keeps
    // both.
    const byItem = new Map(threads.map((thread) => [thread.stack_item_id, thread]));
    return { threads, threadOf: (itemId) => (itemId ? byItem.get(itemId) : undefined) };
  }, [data]);
}

/**
 * A missing thread and one without comments both give an empty list, so callers need no check.
 */
export function commentsOf(thread: StackCommentThread | undefined): readonly StackCommentRecord[] {
  return thread?.comments ?? [];
}
