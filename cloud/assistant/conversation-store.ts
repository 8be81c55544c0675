import { randomUUID } from 'node:crypto';
import type { ConversationMessageRecord, UserConversation } from '#api/records/conversation.ts';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { fullNameOf } from '../sample-team.ts';
import { titleOf } from './conversation-title.ts';
import { toSharedMessages } from './shared-messages.ts';

type Audience = 'none' | 'public' | 'team_only' | 'acl_only';

/** What a shared link opens: a whole conversation, or one answer with its question. */
interface SharedLink {
  owner: string;
  conversationId: string;
  messageId?: string;
  audience: Audience;
  /** Absent from links that are older than this field. */
  title?: string | undefined;
  /** As they were when the link was copied last: nobody reads what is said later. */
  messages: ConversationMessageRecord[];
  /** The document beside the whole conversation, as it was then. */
  draft?: string;
}

export interface StoredConversation {
  conversation: UserConversation;
  messages: ConversationMessageRecord[];
}

/** The user's chats, and those that others have shared with them. */
export class ConversationStore {
  readonly #conversations;
  readonly #messages;
  readonly #links;
  readonly #context;

  constructor(context: RequestContext) {
    const { store, user } = context;
    this.#context = context;
    this.#conversations = store.records<UserConversation>('conversation', user.accountId);
    this.#messages = store.records<ConversationMessageRecord[]>(
      'conversation-messages',
      user.accountId,
    );
    this.#links = store.records<SharedLink>('conversation-link');
  }

  /** The chats in which something was said last come first. */
  list(): UserConversation[] {
    return this.#conversations
      .list()
      .map(({ value }) => value)
      .sort((one, other) => compare(other.updated_ts, one.updated_ts));
  }

  find(id: string): StoredConversation | undefined {
    const conversation = this.#conversations.get(id)?.value;
    return conversation && { conversation, messages: this.#messages.get(id)?.value ?? [] };
  }

  open(id: string): StoredConversation {
    const stored = this.find(id);
    if (!stored) throw new CloudError('conversation_not_found', 404);
    return stored;
  }

  /** The chat behind a shared link, if the user may follow it. */
  openShared(token: string): StoredConversation {
    const { store, user, accounts } = this.#context;
    const link = this.#links.get(token)?.value;
    const owner = link && accounts.find(link.owner);
    const isAllowed =
      link?.audience === 'public' ||
      link?.audience === 'team_only' ||
      (link?.audience === 'acl_only' && link.owner === user.accountId);
    if (!link || !owner || !isAllowed) throw new CloudError('conversation_not_found', 404);
    const { conversation } = new ConversationStore({
      ...this.#context,
      store,
      user: owner,
      isSignedIn: true,
    }).open(link.conversationId);
    const { id, created_ts, updated_ts, initial_agent } = conversation;
    // Who was given one answer doesn't learn from the title how the chat began.
    const title = link.messageId
      ? titleOfRecords(link.messages)
      : (link.title ?? conversation.title);
    return {
      conversation: {
        id,
        title,
        created_ts,
        updated_ts,
        initial_agent,
        owner: { display_name: fullNameOf(owner), email: owner.email },
        ...(link.draft && { draft: { content: link.draft } }),
      },
      messages: toSharedMessages(link.messages),
    };
  }

  save(...changed: readonly StoredConversation[]): void {
    this.#context.store.transaction(() => {
      for (const { conversation, messages } of changed) {
        const { id = '' } = conversation;
        this.#conversations.put(id, conversation);
        this.#messages.put(id, messages);
      }
    });
  }

  change(id: string, changes: Partial<UserConversation>): UserConversation {
    const { conversation } = this.open(id);
    const changed = { ...conversation, ...changes };
    this.#conversations.put(id, changed);
    return changed;
  }

  delete(ids: readonly string[]): void {
    this.#context.store.transaction(() => {
      for (const id of ids) {
        this.#conversations.delete(id);
        this.#messages.delete(id);
      }
    });
  }

  /**
   * One link for each thing, which stays the same when it is opened to others. Once it has been ended, another one
   * is made: whoever has the old one is out for good.
   */
  share(object: { conversationId: string } | { messageId: string }, audience: Audience): string {
    const { accountId } = this.#context.user;
    const target = 'messageId' in object ? this.#findMessage(object.messageId) : object;
    const { conversation, messages } = this.open(target.conversationId);
    const known = this.#links
      .list()
      .find(
        ({ value }) =>
          value.owner === accountId &&
          value.audience !== 'none' &&
          value.conversationId === target.conversationId &&
          value.messageId === ('messageId' in target ? target.messageId : undefined),
      );
    const token = known?.id ?? randomUUID();
    const at = 'messageId' in target ? messages.findIndex(({ id }) => id === target.messageId) : -1;
    const start = Math.max(0, at - 1);
    const shown =
      at < 0 ? messages : withoutFilesOf(messages.slice(0, start), messages.slice(start, at + 1));
    const draft = 'messageId' in target ? undefined : conversation.draft?.content;
    this.#links.put(token, {
      owner: accountId,
      ...target,
      audience,
      title: conversation.title,
      messages: shown,
      ...(draft && { draft }),
    });
    return token;
  }

  #findMessage(messageId: string): { conversationId: string; messageId: string } {
    const found = this.#messages
      .list()
      .find(({ value }) => value.some(({ id }) => id === messageId));
    if (!found) throw new CloudError('message_not_found', 404);
    return { conversationId: found.id, messageId };
  }
}

/** The account behind a link that opens without one. */
export function ownerOfPublicLink(
  { store }: Pick<RequestContext, 'store'>,
  token: string,
): string | undefined {
  const link = store.records<SharedLink>('conversation-link').get(token)?.value;
  return link?.audience === 'public' ? link.owner : undefined;
}

/** Each question brings the files of those before it along, without showing them. */
function withoutFilesOf(
  earlier: readonly ConversationMessageRecord[],
  messages: readonly ConversationMessageRecord[],
): ConversationMessageRecord[] {
  const known = new Set(earlier.flatMap((record) => attachmentsOf(record).map(({ uuid }) => uuid)));
  return messages.map((record) => {
    if (record.message_type?.['.tag'] !== 'user_message') return record;
    const attachments = attachmentsOf(record).filter(({ uuid }) => !known.has(uuid));
    return { ...record, message_type: { ...record.message_type, attachments } };
  });
}

function attachmentsOf({ message_type: type }: ConversationMessageRecord) {
  return type?.['.tag'] === 'user_message' ? (type.attachments ?? []) : [];
}

function titleOfRecords(records: readonly ConversationMessageRecord[]): string {
  return titleOf(records.map((record) => fromTaggedJson(ConversationMessageProtoSchema, record)));
}

/** Date texts of one form compare as texts. */
function compare(one = '', other = ''): number {
  return one < other ? -1 : Number(one > other);
}
