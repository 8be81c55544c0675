import type { Conversation } from '#chat-model/conversation.ts';
import { hasUnheardQuestion } from '#chat-model/conversation-info.ts';
import { isRecord } from '#mesh/is-record.ts';
import type { UnsentWork } from '#services/logout/left-work.ts';
import { type ConversationStorage, reviveConversation } from './conversation-storage.ts';
import type { UnheardChats } from './unheard-chats.ts';

interface LeftChat {
  id: string;
  conversation: Conversation;
}

/** Chats with questions that the cloud hasn't heard, for when it ends the sign-in. */
export class LeftQuestions implements UnsentWork {
  readonly #list: () => Promise<ReadonlyMap<string, Conversation>>;
  readonly #storage: ConversationStorage;
  readonly #unheard: UnheardChats;

  /** @param list all chats of this machine, as they are now. */
  constructor(
    list: () => Promise<ReadonlyMap<string, Conversation>>,
    storage: ConversationStorage,
    unheard: UnheardChats,
  ) {
    this.#list = list;
    this.#storage = storage;
    this.#unheard = unheard;
  }

  async getUnsent(): Promise<readonly LeftChat[]> {
    return Array.from(await this.#list(), ([id, conversation]) => ({ id, conversation })).filter(
      ({ conversation }) => hasUnheardQuestion(conversation),
    );
  }

  /** They stand in their chats as before, to be asked again. */
  async takeBack(values: readonly unknown[]): Promise<void> {
    for (const left of values) {
      if (!isLeftChat(left)) continue;
      const conversation = reviveConversation(left.conversation);
      await this.#storage.saveConversation(left.id, conversation);
      this.#unheard.note(left.id, conversation);
    }
  }
}

function isLeftChat(value: unknown): value is LeftChat {
  return (
    isRecord(value) &&
    typeof value.id === 'string' &&
    isRecord(value.conversation) &&
    Array.isArray(value.conversation.messages)
  );
}
