/*
 * Serves the comments of stacks and keeps the one on screen up to date. Listing a stack makes it
 * the followed one; the answer brings a channel, and a change on it leads to a new listing that
 * goes out through `threads$`. Added and edited comments are stored as unsent before they are
 * sent, and `list` lays those still waiting over the cloud's answer. Sign-out stops the following
 * first and empties the unsent store last.
 */
import { randomUUID } from 'node:crypto';
import { Subject } from 'rxjs';
import { isRefusal } from '#api/send-queue.ts';
import { t } from '#i18n/i18n.ts';
import { provide } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { LeftWork } from '#services/logout/left-work.ts';
import { toZeltChannelStates } from '#services/long-poll/zelt-channel.ts';
import { ZeltDriver } from '#services/long-poll/zelt-driver.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { sendAfterStart } from '../after-start.ts';
import type { CommentsService, StackCommentThreads, StackThreadsChange } from './contract.ts';
import { type CommentChange, streamOf, UnsentComments } from './unsent-comments.ts';

const log = tagged('comments-service');

export interface CommentsServiceOptions {
  api: Pick<ApiClient, 'callApiV2'>;
  /** Keeps what the cloud hasn't taken, and nothing else. */
  unsent: KvNamespace;
  /**
   * Told of the unsent comments, so that they can be dealt with at sign-out.
   */
  leftWork: LeftWork;
  getAccount: () => Promise<Account | undefined>;
  /** Keeps a comment that the cloud has refused when nobody waited for it any more. */
  keepRefusedText: (text: string) => Promise<void>;
}

export function startCommentsService({
  api,
  getAccount,
  ...options
}: CommentsServiceOptions): Readonly<CommentsService> {
  const threads$ = new Subject<StackThreadsChange>();
  const driver = new ZeltDriver((text) => {
    log.debugLocal(`[Comments Zelt Driver] ${text}`);
  });
  /** The stack on screen, and whether its reader is signed out. */
  let followed: { stackSharingId: string; loggedOut: boolean } | undefined;

  /** The last answer, for as long as the cloud is away. */
  let lastListed: { stackSharingId: string; data: StackCommentThreads } | undefined;
  // `onChange` runs whenever sending has changed something in the cloud, so the stack on screen is
  // listed again.
  const unsent = new UnsentComments({
    namespace: options.unsent,
    api,
    // Nobody is waiting for the answer here, so the text is handed on to be kept. For a comment
    // that the user had deleted, an empty text goes instead.
    onRefused({ content, isGone }, error) {
      reportNonFatalError(ensureErrorObject(error), t('stack_comments_failed_to_add'));
      options.keepRefusedText(isGone ? '' : content).catch((failure: unknown) => {
        log.errorRemoteNoPii('A comment that the cloud has refused was not kept', failure);
      });
    },
    onChange: () => void refreshThreads(),
  });

  // The threads as the user should see them: the cloud's answer, or a substitute while it is away,
  // with the unsent changes on top. Signed-out readers get the bare answer.
  const list = async (stackSharingId: string, loggedOut: boolean): Promise<StackCommentThreads> => {
    if (loggedOut) return listFromCloud(stackSharingId, true);
    // The stored changes must be loaded before `unsent.all` is looked at below.
    await unsent.ready();
    const data = await listFromCloud(stackSharingId, false).catch((error: unknown) => {
      // A refusal is the cloud's own answer, for instance that the stack is closed to this user.
      // Old data must not hide it.
      if (isRefusal(error)) throw error;
      if (lastListed?.stackSharingId === stackSharingId) return lastListed.data;
      // After a start without the cloud there are only the user's own. Once they are sent, the rest comes.
      if (unsent.all.some((change) => change.stackSharingId === stackSharingId)) return {};
      throw error;
    });
    if (unsent.all.length === 0) return data;
    // Only supplies the author of the user's own new comments. Failing to get it must not fail the
    // listing.
    const account = await getAccount().catch(() => undefined);
    return { ...data, threads: unsent.applyTo(data.threads ?? [], stackSharingId, account) };
  };

  // Asks the cloud, remembers the answer for signed-in readers and follows its channel if that
  // stack is still on screen.
  const listFromCloud = async (
    stackSharingId: string,
    loggedOut: boolean,
  ): Promise<StackCommentThreads> => {
    const stream = streamOf(stackSharingId);
    const data = loggedOut
      ? await api.callApiV2('comments2LoggedOutListComments', { stream }, 'app')
      : await api.callApiV2('comments2ListComments', { stream });
    // Kept as the cloud gave it, without the unsent changes. `list` adds those each time, so a
    // stored copy that had them would show new comments twice.
    if (!loggedOut) lastListed = { stackSharingId, data };
    // The user may have gone on to another stack meanwhile.
    if (followed?.stackSharingId === stackSharingId) follow(data.zelt_info);
    return data;
  };

  /** The channel of the last listing, whose token is the only one that is sure to be good. */
  const follow = (channel: StackCommentThreads['zelt_info']) => {
    const { app_id, unique_id, token, revision } = channel ?? {};
    // A revision of 0 is valid, hence the comparison with undefined.
    if (!app_id || !unique_id || !token || revision === undefined) return;
    const data = [{ zeltToken: token, zeltUniqueId: unique_id, revision }];
    // What runs already would only learn of another stack when the last one changes.
    if (!driver.getChannelState({ app_id, unique_id })) driver.stopListening();
    driver.setChannelStates(toZeltChannelStates(app_id, data));
    // The first callback reports its failures itself; the second lets them through to the driver.
    driver.startListening(refreshThreads, refresh);
  };

  const refresh = async () => {
    if (!followed) return;
    const { stackSharingId, loggedOut } = followed;
    // The id was taken before the wait, so the change names the stack that was listed even if the
    // user has moved on since.
    threads$.next({ data: await list(stackSharingId, loggedOut), stackSharingId });
  };

  const refreshThreads = async () => {
    // Noted now because `followed` may be another stack by the time the listing fails.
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
  const leave = options.leftWork.register('comments', unsent);
  // The order matters: nothing may refresh any more while the rest is cleared, and `leave` needs
  // the unsent comments that `clear` removes. The last listing goes too, so that the next user
  // can't be shown it.
  registerLogoutCallback('comments2', async (reason) => {
    unfollow();
    lastListed = undefined;
    await leave(reason);
    await unsent.clear();
  });
  sendAfterStart(unsent.ready);

  /** Gives the comment's id, which is ours while the cloud is away. */
  const write = async (change: CommentChange): Promise<string> => {
    // Added to the store before the first try, so the text outlasts a failed delivery.
    const id = await unsent.deliver(await unsent.add(change));
    // Without an id from the cloud the caller gets our own, which `idOf` translates once the
    // comment has been sent.
    return id ?? change.commentId;
  };

  return provide(
    'comments2',
    {
      async addStackComment(stackSharingId, stackItemId, content, thread_id) {
        const item = { stackSharingId, stackItemId, threadId: thread_id };
        // The random id marks the comment until the cloud gives it another.
        return reporting(
          () => write({ ...item, content, commentId: randomUUID(), isNew: true }),
          'Failed to add comment to stack',
          { tags: { stackItemId, stackSharingId } },
        );
      },
      async editStackComment(stackSharingId, stackItemId, id, content) {
        return reporting(
          () => write({ stackSharingId, stackItemId, content, commentId: id, isNew: false }),
          'Failed to edit comment in stack',
          { tags: { commentId: id, stackItemId, stackSharingId } },
        );
      },
      async deleteStackComment(stackSharingId, id) {
        // True for a new comment still waiting. Its deletion is then sent in the background, in
        // case an earlier try had reached the cloud.
        if (await unsent.drop(id)) return id;
        // The screen may still hold our own id, which the cloud doesn't know. Unlike adding and
        // editing, this call isn't stored for later, so its failure reaches the caller.
        const argument = { id: unsent.idOf(id), stream: streamOf(stackSharingId) };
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
        // Set before the request, because `listFromCloud` follows the channel only for the stack
        // noted here. It stays set if the listing fails, so a later refresh tries again.
        followed = { stackSharingId, loggedOut };
        try {
          // Without `await` a rejection would pass by the catch below.
          return await list(stackSharingId, loggedOut);
        } catch (error) {
          report(error, 'Failed to list threads for stack', { data: { stackSharingId } });
          throw error;
        }
      },
      threadsObservable: () => threads$,
      resetSubscribedStackSharingId: unfollow,
      refreshThreads,
      hasUnsent: async (stackSharingId) =>
        unsent.all.some((change) => change.stackSharingId === stackSharingId),
      sendUnsent: () => unsent.sendAll(),
    },
    { dependencies: ['hvk-api'] },
  );
}

interface Details {
  /** Go along as data, too. */
  tags?: Record<string, string>;
  data?: Record<string, unknown>;
}

/**
 * Runs a call, logs and reports its failure, and throws the same error on so that the caller
 * learns of it.
 */
async function reporting<Result>(
  call: () => Promise<Result>,
  message: string,
  details: Details,
): Promise<Result> {
  try {
    return await call();
  } catch (error) {
    log.errorRemoteNoPii(message, error);
    report(error, message, details);
    throw error;
  }
}

/**
 * Does nothing without a crash reporter. Tags are sent twice, as tags and among the extra data;
 * details that have only `data`, as for a failed listing, send no tags.
 */
function report(error: unknown, message: string, { tags, data }: Details): void {
  if (!hasCrashReporterClient()) return;
  crashReporterClient.captureException(ensureErrorObject(error), {
    ...(tags && { tags: { errorMessage: message, ...tags } }),
    extra: { message, ...tags, ...data },
  });
}
