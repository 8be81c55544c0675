import { BehaviorSubject, combineLatest, map, type Observable, skipWhile, startWith } from 'rxjs';
import type { Conversation, ConversationMetadata } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationStorage } from './conversation-storage.ts';

const log = tagged('service-conversation');

type Chats = ReadonlyMap<string, ConversationMetadata>;

/**
 * Chats that the cloud hasn't heard of, because it was away when they began. The history has them all the
 * same; the id on this machine stands where the cloud's will.
 */
export class UnheardChats {
  readonly #chats = new BehaviorSubject<Chats>(new Map());

  constructor(storage: ConversationStorage) {
    storage.loadConversations().then(
      (rows) => {
        for (const [id, conversation] of rows) this.note(id, conversation);
      },
      (error: unknown) => log.errorLocal('Unheard chats could not be read', error),
    );
  }

  /** Keeps a chat from its first question on, until the cloud has it. */
  note(id: string, conversation: Conversation): void {
    const { serverConversationId, clientContext, stackId } = conversation;
    const question = findQuestion(conversation);
    if (serverConversationId || !question) return;
    const time = conversation.messages.at(-1)?.timestamp;
    this.#change((chats) =>
      chats.set(id, {
        serverConversationId: id,
        clientConversationId: id,
        title: conversation.title || question.trim().split('\n', 1).join(''),
        preview: '',
        created: time,
        updated: time,
        clientContext,
        stackId,
      }),
    );
  }

  forget(ids: readonly string[]): void {
    if (!ids.some((id) => this.#chats.value.has(id))) return;
    this.#change((chats) => {
      for (const id of ids) chats.delete(id);
    });
  }

  clear(): void {
    this.forget([...this.#chats.value.keys()]);
  }

  /** The history with them, as soon as either is known. */
  addTo(lists: Observable<ConversationMetadata[]>): Observable<ConversationMetadata[]> {
    return combineLatest([lists.pipe(startWith(undefined)), this.#chats]).pipe(
      skipWhile(([list, chats]) => list === undefined && chats.size === 0),
      map(([list = [], chats]) => {
        const heard = new Set(list.map(({ clientConversationId }) => clientConversationId));
        const unheard = [...chats.values()].filter(
          ({ serverConversationId: id }) => !heard.has(id),
        );
        if (unheard.length === 0) return list;
        const pinned = list.filter(({ pinnedTs }) => pinnedTs);
        const others = [...unheard, ...list.filter(({ pinnedTs }) => !pinnedTs)];
        return [...pinned, ...others.toSorted((one, other) => timeOf(other) - timeOf(one))];
      }),
    );
  }

  #change(change: (chats: Map<string, ConversationMetadata>) => void): void {
    const chats = new Map(this.#chats.value);
    change(chats);
    this.#chats.next(chats);
  }
}

/**
 * What users are only told, such as known answers about the product, is no chat to come back to, nor is one of
 * somebody else's that they have only read.
 */
function findQuestion({ messages }: Conversation): string | undefined {
  for (const message of messages) {
    const { messageType } = message;
    if (messageType.case !== 'userMessage' || !isFromHere(message)) continue;
    const { text, attachments, llmIgnore } = messageType.value;
    const title = (!llmIgnore && text) || attachments[0]?.title;
    if (title) return title;
  }
  return undefined;
}

function timeOf({ updated }: ConversationMetadata): number {
  return updated?.getTime() ?? 0;
}
