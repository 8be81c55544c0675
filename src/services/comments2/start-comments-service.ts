import { Subject } from 'rxjs';
import type { CommentStream, StackComment } from '#api/routes/stacks.ts';
import { provide } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { toZeltChannelStates } from '#services/long-poll/zelt-channel.ts';
import { ZeltDriver } from '#services/long-poll/zelt-driver.ts';
import type { CommentsService, StackCommentThreads, StackThreadsChange } from './contract.ts';

const log = tagged('comments-service');

export function startCommentsService(api: Pick<ApiClient, 'callApiV2'>): Readonly<CommentsService> {
  const threads$ = new Subject<StackThreadsChange>();
  const driver = new ZeltDriver((text) => {
    void log.debugLocal(`[Comments Zelt Driver] ${text}`);
  });
  /** The stack on screen, and whether its reader is signed out. */
  let followed: { stackSharingId: string; loggedOut: boolean } | undefined;

  const list = async (stackSharingId: string, loggedOut: boolean): Promise<StackCommentThreads> => {
    const stream = streamOf(stackSharingId);
    const data = loggedOut
      ? await api.callApiV2('comments2LoggedOutListComments', { stream }, 'app')
      : await api.callApiV2('comments2ListComments', { stream });
    // The user may have gone on to another stack meanwhile.
    if (followed?.stackSharingId === stackSharingId) follow(data.zelt_info);
    return data;
  };

  /** The channel of the last listing, whose token is the only one that is sure to be good. */
  const follow = (channel: StackCommentThreads['zelt_info']) => {
    const { app_id, unique_id, token, revision } = channel ?? {};
    if (!app_id || !unique_id || !token || revision === undefined) return;
    const data = [{ zeltToken: token, zeltUniqueId: unique_id, revision }];
    // What runs already would only learn of another stack when the last one changes.
    if (!driver.getChannelState({ app_id, unique_id })) driver.stopListening();
    driver.setChannelStates(toZeltChannelStates(app_id, data));
    driver.startListening(refreshThreads, refresh);
  };

  const refresh = async () => {
    if (!followed) return;
    const { stackSharingId, loggedOut } = followed;
    threads$.next({ data: await list(stackSharingId, loggedOut), stackSharingId });
  };

  const refreshThreads = async () => {
    const subscribedStackSharingId = followed?.stackSharingId;
    try {
      await refresh();
    } catch (error) {
      const message = `Failed to refresh threads for stack ${subscribedStackSharingId}`;
      report(error, message, { data: { subscribedStackSharingId } });
    }
  };

  const unfollow = () => {
    followed = undefined;
    driver.stopListening();
  };
  registerLogoutCallback('comments2', unfollow);

  return provide(
    'comments2',
    {
      async addStackComment(stackSharingId, stackItemId, content, thread_id) {
        const comment = commentOn(stackItemId, content);
        const argument = {
          comment,
          stream: streamOf(stackSharingId),
          ...(thread_id && { thread_id }),
        };
        return reporting(
          async () => (await api.callApiV2('comments2AddComment', argument)).id ?? '',
          'Failed to add comment to stack',
          { tags: { stackItemId, stackSharingId } },
        );
      },
      async editStackComment(stackSharingId, stackItemId, id, content) {
        const comment = commentOn(stackItemId, content);
        const argument = { comment, id, stream: streamOf(stackSharingId) };
        return reporting(
          async () => (await api.callApiV2('comments2EditComment', argument)).id ?? '',
          'Failed to edit comment in stack',
          { tags: { commentId: id, stackItemId, stackSharingId } },
        );
      },
      async deleteStackComment(stackSharingId, id) {
        const argument = { id, stream: streamOf(stackSharingId) };
        return reporting(
          async () => (await api.callApiV2('comments2DeleteComment', argument)).id ?? '',
          'Failed to delete comment from stack',
          { tags: { commentId: id, stackSharingId } },
        );
      },
      async markStackThreadRead(stackSharingId, threadId) {
        const argument = { id: threadId, stream: streamOf(stackSharingId) };
        await reporting(
          () => api.callApiV2('comments2MarkThreadRead', argument),
          'Failed to mark stack thread as read',
          { data: { stackSharingId, threadId } },
        );
      },
      async listStackThreads(stackSharingId, loggedOut = false) {
        followed = { stackSharingId, loggedOut };
        try {
          return await list(stackSharingId, loggedOut);
        } catch (error) {
          report(error, 'Failed to list threads for stack', { data: { stackSharingId } });
          throw error;
        }
      },
      threadsObservable: () => threads$,
      resetSubscribedStackSharingId: unfollow,
      refreshThreads,
    },
    { dependencies: ['hvk-api'] },
  );
}

function streamOf(stackSharingId: string): CommentStream {
  return {
    identifier: { '.tag': 'stack_sharing_id', stack_sharing_id: stackSharingId },
    type: { '.tag': 'stack' },
  };
}

function commentOn(stackItemId: string, content: string): StackComment {
  const stack = { stack_item_id: stackItemId };
  return { content, metadata: { formatting: [], mentions: [], stack } };
}

interface Details {
  /** Go along as data, too. */
  tags?: Record<string, string>;
  data?: Record<string, unknown>;
}

async function reporting<Result>(
  call: () => Promise<Result>,
  message: string,
  details: Details,
): Promise<Result> {
  try {
    return await call();
  } catch (error) {
    void log.errorRemoteNoPii(message, error);
    report(error, message, details);
    throw error;
  }
}

function report(error: unknown, message: string, { tags, data }: Details): void {
  if (!hasCrashReporterClient()) return;
  crashReporterClient.captureException(ensureErrorObject(error), {
    ...(tags && { tags: { errorMessage: message, ...tags } }),
    extra: { message, ...tags, ...data },
  });
}
