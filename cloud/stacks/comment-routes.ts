/*
 * Keeps the comments on the links of a stack and hands them out as threads. Only comments are
 * stored, in one collection per stack; a thread is put together on each listing from the comments
 * that share its id. Each route first opens the stack with the right it needs, and each change
 * ends by advancing the stack's channel, whose state goes out with every listing. How far somebody
 * has read is kept per user and thread, apart from the comments.
 */
import { randomUUID } from 'node:crypto';
import type { StackCommentThread } from '#api/records/stack.ts';
import type { CommentStream, CommentThreads } from '#api/routes/stacks.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { StoredRecord } from '../store/records.ts';
import { findPersonById } from '../workspace/people.ts';
import { StackDesk } from './stack-desk.ts';
import type { StackRecord } from './stack-record.ts';

/**
 * Stored under the comment's id, which is not repeated inside. Thread and item are repeated in
 * every comment, as a thread has no record of its own.
 */
interface StoredComment {
  threadId: string;
  itemId: string;
  /** An account id. */
  author: string;
  content: string;
  createdMs: number;
  /**
   * Set by the first edit and moved by each later one; createdMs stays as it was.
   */
  editedMs?: number;
}

/** What people say about the links in a stack, one thread for each link. */
export const commentRoutes: RouteHandlers = {
  // Both routes share one listing. What differs for somebody who is signed out is settled in
  // describe and readUntil.
  comments2ListComments: ({ stream }, context) => listThreads(stream, context),
  comments2LoggedOutListComments: ({ stream }, context) => listThreads(stream, context),

  comments2AddComment({ comment, stream, thread_id }, context) {
    const stack = openStack(stream, 'write', context);
    const { content, metadata } = comment ?? {};
    checkArgument(typeof content === 'string' && content.trim(), 'comment.content is missing');
    const itemId = metadata?.stack?.stack_item_id;
    checkArgument(typeof itemId === 'string', 'comment.metadata.stack.stack_item_id is missing');
    const comments = commentsOf(stack, context);
    const ofItem = comments.list().find(({ value }) => value.itemId === itemId);
    // An item that has comments keeps its thread, even if the caller sends another thread_id. The
    // sent id counts for the first comment only, and a missing or empty one is replaced by a
    // random one.
    const threadId = ofItem?.value.threadId ?? (thread_id || randomUUID());
    const author = context.user.accountId;
    const id = randomUUID();
    comments.put(id, { threadId, itemId, author, content, createdMs: Date.now() });
    // Comes after the comment is stored, so that the time of reading is not earlier than createdMs
    // and writers do not find their own comment unread.
    markRead(threadId, context);
    announce(stack, context);
    return { id };
  },

  comments2EditComment({ comment, id, stream }, context) {
    const stack = openStack(stream, 'write', context);
    const { content } = comment ?? {};
    checkArgument(typeof content === 'string' && content.trim(), 'comment.content is missing');
    const { value } = findComment(stack, id, context);
    // Stricter than deletion: the owner of the stack cannot change the words of others.
    if (value.author !== context.user.accountId) throw new CloudError('no_permission', 403);
    // As createdMs is kept, an edited comment holds its place in the thread and does not become
    // unread again.
    commentsOf(stack, context).put(id, { ...value, content, editedMs: Date.now() });
    announce(stack, context);
    return { id };
  },

  comments2DeleteComment({ id, stream }, context) {
    const stack = openStack(stream, 'write', context);
    const { author } = findComment(stack, id, context).value;
    const { accountId } = context.user;
    if (author !== accountId && stack.owner !== accountId) {
      throw new CloudError('no_permission', 403);
    }
    // With its last comment a thread disappears from the listing, since nothing else holds it.
    commentsOf(stack, context).delete(id);
    announce(stack, context);
    return { id };
  },

  comments2MarkThreadRead({ id, stream }, context) {
    openStack(stream, 'read', context);
    markRead(id, context);
    return {};
  },
};

function listThreads(stream: CommentStream, context: RequestContext): CommentThreads {
  const stack = openStack(stream, 'read', context);
  // Comments on a link that has left the stack stay stored but are not listed. They show again if
  // the same item returns.
  const items = new Set(
    new StackDesk(context)
      .items(stack)
      .list()
      .map(({ api_file_id }) => api_file_id),
  );
  const threads = new Map<string, StackCommentThread>();
  const comments = commentsOf(stack, context)
    .list()
    .filter(({ value }) => items.has(value.itemId))
    .sort((one, other) => one.value.createdMs - other.value.createdMs);
  // Going from oldest to newest lets the last comment decide whether the thread is read. With
  // reading at 500 and comments at 300 and 700, read is first true, then false. Threads come out
  // in the order of their first comments.
  for (const comment of comments) {
    const { threadId, itemId } = comment.value;
    const thread = threads.get(threadId) ?? { id: threadId, stack_item_id: itemId, comments: [] };
    thread.read = readUntil(threadId, context) >= comment.value.createdMs;
    thread.comments?.push(describe(comment, stack, context));
    threads.set(threadId, thread);
  }
  // The same channel that announce advances, so the revision tells a caller which state these
  // threads belong to.
  const { channel_id, token, revision } = context.channels.state(commentChannel(stack));
  return { threads: [...threads.values()], zelt_info: { ...channel_id, token, revision } };
}

function describe(
  { id, value }: StoredRecord<StoredComment>,
  { owner }: StackRecord,
  context: RequestContext,
) {
  const { author, content, createdMs, editedMs } = value;
  const person = findPersonById(author);
  // False for somebody signed out, which equals no account id and so denies both permissions
  // below.
  const accountId = context.isSignedIn && context.user.accountId;
  return {
    id,
    content,
    author: { account_id: author, display_name: person?.name, email: person?.email },
    created_ms: createdMs,
    edited_ms: editedMs,
    permissions: {
      can_edit: accountId === author,
      can_delete: accountId === author || accountId === owner,
    },
  };
}

/**
 * The identifier comes from the caller and may lack any of its levels, hence the careful steps
 * down to the id before the stack is opened.
 */
function openStack(stream: CommentStream, needed: 'read' | 'write', context: RequestContext) {
  const id = stream?.identifier?.stack_sharing_id;
  checkArgument(typeof id === 'string', 'stream.identifier.stack_sharing_id is missing');
  return new StackDesk(context).open(id, needed);
}

/**
 * The stack's id is part of the collection, so a comment cannot be reached through a different
 * stack.
 */
function commentsOf({ id }: StackRecord, { store }: RequestContext) {
  return store.records<StoredComment>('stack-comment', id);
}

function findComment(stack: StackRecord, id: string, context: RequestContext) {
  const comment = commentsOf(stack, context).get(id);
  if (!comment) throw new CloudError('comment_not_found');
  return comment;
}

/** Until when the user has read the thread, in milliseconds since the epoch. */
function readUntil(threadId: string, context: RequestContext): number {
  // Without an account nothing can be remembered, so every thread counts as read. This has to come
  // before the account id is used.
  if (!context.isSignedIn) return Number.POSITIVE_INFINITY;
  const { store, user } = context;
  // Zero lies before any comment, so a thread never opened is unread.
  return store.records<number>('read-thread', user.accountId).get(threadId)?.value ?? 0;
}

function markRead(threadId: string, { store, user }: RequestContext): void {
  store.records<number>('read-thread', user.accountId).put(threadId, Date.now());
}

function announce(stack: StackRecord, { channels }: RequestContext): void {
  channels.advance(commentChannel(stack));
}

/**
 * Listing and announcing must name the same channel, which is why both get it here.
 */
function commentChannel({ id }: StackRecord) {
  return { app_id: 'comments', unique_id: `stack-${id}` };
}
