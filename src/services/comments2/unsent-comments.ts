import type { StackCommentRecord, StackCommentThread } from '#api/records/stack.ts';
import type { CommentStream } from '#api/routes/stacks.ts';
import { type EarlierTry, UnsentChanges } from '#api/unsent-changes.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

/** A comment as the user has left it. */
export interface CommentChange {
  stackSharingId: string;
  stackItemId: string;
  /** Ours for a new one, until the cloud has given it another. */
  commentId: string;
  isNew: boolean;
  threadId?: string | undefined;
  content: string;
  /** A new one that the user has deleted: it may have reached the cloud all the same. */
  isGone?: boolean;
}

export interface UnsentCommentsOptions {
  /** Each change has a key of its own there. */
  namespace: KvNamespace;
  api: Pick<ApiClient, 'callApiV2'>;
  onRefused: (change: CommentChange, error: unknown) => void;
  /** The cloud has another state than before. */
  onChange: () => void;
}

/** Milliseconds by which the clocks of this machine and the cloud may differ. */
const clockToleranceMs = 5 * 60_000;

/** What has been written about the links in stacks and the cloud doesn't have. Answers are comment ids. */
export class UnsentComments extends UnsentChanges<CommentChange, string> {
  /** The ids that the cloud has given, by our own. */
  readonly #given = new Map<string, string>();

  constructor({ namespace, api, onRefused, onChange }: UnsentCommentsOptions) {
    super({
      namespace,
      thingOf: ({ stackSharingId }) => stackSharingId,
      send: (change, earlier) => {
        const given = this.#given.get(change.commentId);
        if (change.isGone) return deleteSent(api, change, given, earlier);
        return sendComment(api, { ...change, commentId: given ?? change.commentId }, earlier);
      },
      onSent: async ({ commentId }, id) => void this.#given.set(commentId, id),
      onRefused,
    });
    this.settled$.subscribe(onChange);
  }

  /** The id by which the cloud knows a comment. */
  idOf(commentId: string): string {
    return this.#given.get(commentId) ?? commentId;
  }

  /** Deletes a comment that the cloud doesn't have yet. False for any other. */
  async drop(commentId: string): Promise<boolean> {
    await this.ready();
    const added = this.all.find((change) => change.isNew && change.commentId === commentId);
    await this.revise((change) => {
      if (change.commentId !== commentId) return change;
      return change.isNew ? { ...change, isGone: true } : undefined;
    });
    if (added) this.sendFor(added.stackSharingId).catch(() => {});
    return added !== undefined;
  }

  /** The threads of a stack as the user has left them. */
  applyTo(
    threads: readonly StackCommentThread[],
    stackSharingId: string,
    account: Account | undefined,
  ): StackCommentThread[] {
    const changes = this.all.filter(
      (change) => change.stackSharingId === stackSharingId && !change.isGone,
    );
    return changes.reduce<StackCommentThread[]>(
      (changed, change) => withComment(changed, change, account),
      [...threads],
    );
  }
}

export function streamOf(stackSharingId: string): CommentStream {
  return {
    identifier: { '.tag': 'stack_sharing_id', stack_sharing_id: stackSharingId },
    type: { '.tag': 'stack' },
  };
}

async function sendComment(
  api: Pick<ApiClient, 'callApiV2'>,
  change: CommentChange,
  earlier: EarlierTry | undefined,
): Promise<string> {
  const { stackSharingId, stackItemId, commentId, isNew, threadId: thread_id, content } = change;
  const stream = streamOf(stackSharingId);
  const stack = { stack_item_id: stackItemId };
  const comment = { content, metadata: { formatting: [] as [], mentions: [] as [], stack } };
  if (!isNew) {
    await api.callApiV2('comments2EditComment', { comment, id: commentId, stream });
    return commentId;
  }
  const stored = earlier && (await findStored(api, change, earlier));
  if (stored) return stored;
  const argument = { comment, stream, ...(thread_id && { thread_id }) };
  return requireNonEmpty((await api.callApiV2('comments2AddComment', argument)).id, 'response.id');
}

async function deleteSent(
  api: Pick<ApiClient, 'callApiV2'>,
  change: CommentChange,
  given: string | undefined,
  earlier: EarlierTry | undefined,
): Promise<string> {
  const id = given || (earlier && (await findStored(api, change, earlier)));
  const stream = streamOf(change.stackSharingId);
  if (id) await api.callApiV2('comments2DeleteComment', { id, stream });
  return change.commentId;
}

/** The id of a comment that an earlier try has made, whose answer was lost. */
async function findStored(
  api: Pick<ApiClient, 'callApiV2'>,
  { stackSharingId, stackItemId, content }: CommentChange,
  { sinceMs }: EarlierTry,
): Promise<string | undefined> {
  const stream = streamOf(stackSharingId);
  const { threads } = await api.callApiV2('comments2ListComments', { stream });
  return (threads ?? [])
    .filter(({ stack_item_id }) => stack_item_id === stackItemId)
    .flatMap(({ comments = [] }) => comments)
    .find(
      (comment) =>
        comment.content === content &&
        comment.permissions?.can_edit &&
        (comment.created_ms ?? 0) >= sinceMs - clockToleranceMs,
    )?.id;
}

function withComment(
  threads: StackCommentThread[],
  { stackItemId, commentId, isNew, threadId, content }: CommentChange,
  account: Account | undefined,
): StackCommentThread[] {
  const place = threads.findIndex(({ stack_item_id }) => stack_item_id === stackItemId);
  const thread = threads[place] ?? { stack_item_id: stackItemId, id: threadId ?? commentId };
  const before = thread.comments ?? [];
  if (!isNew) {
    const comments = before.map((one) => (one.id === commentId ? { ...one, content } : one));
    return place < 0 ? threads : threads.with(place, { ...thread, comments });
  }
  const { email, name, profile_photo_url, account_id } = account ?? {};
  const comment: StackCommentRecord = {
    id: commentId,
    content,
    author: {
      ...(account_id && { account_id }),
      ...(email && { email }),
      ...(name?.display_name && { display_name: name.display_name }),
      ...(profile_photo_url && { profile_photo_url }),
    },
    created_ms: Date.now(),
    permissions: { can_edit: true, can_delete: true },
  };
  const changed = { read: true, ...thread, comments: [...before, comment] };
  return place < 0 ? [...threads, changed] : threads.with(place, changed);
}
