import type { Observable } from 'rxjs';
import type { RouteResult } from '#api/route-table.ts';

/** All comments on the items of one stack. */
export type StackCommentThreads = RouteResult<'comments2ListComments'>;

export interface StackThreadsChange {
  data: StackCommentThreads;
  stackSharingId: string;
}

/**
 * Comments on the items of a stack. The stack whose comments were listed last is the one on screen:
 * whenever somebody comments there, `threadsObservable` tells. Failures are reported here and reach
 * the caller. What the user has written stays when the cloud can't be reached, and is sent later. Runs in the
 * main process.
 */
export interface CommentsService {
  /** Answers the id of the comment. Without a thread it begins a new one. */
  addStackComment(
    stackSharingId: string,
    stackItemId: string,
    content: string,
    threadId?: string,
  ): Promise<string>;
  editStackComment(
    stackSharingId: string,
    stackItemId: string,
    commentId: string,
    content: string,
  ): Promise<string>;
  deleteStackComment(stackSharingId: string, commentId: string): Promise<string>;
  markStackThreadRead(stackSharingId: string, threadId: string): Promise<void>;
  /** `loggedOut` is for public stacks and people who aren't signed in. */
  listStackThreads(stackSharingId: string, loggedOut?: boolean): Promise<StackCommentThreads>;
  threadsObservable(): Observable<StackThreadsChange>;
  /** Called when no stack is on screen any more. */
  resetSubscribedStackSharingId(): void;
  /** Lists the comments again for `threadsObservable`. Never fails. */
  refreshThreads(): Promise<void>;
  /** Whether something that the user has written there still waits for the cloud. */
  hasUnsent(stackSharingId: string): Promise<boolean>;
  /** Before the user signs out. Tells how many comments the cloud hasn't taken. */
  sendUnsent(): Promise<number>;
}

declare module '#mesh/services.ts' {
  interface Services {
    comments2: CommentsService;
  }
}
