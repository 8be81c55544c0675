import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { hasUnheardQuestion } from '#chat-model/conversation-info.ts';
import { compareValues } from '#runtime/compare-values.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { ConversationKvStore } from './conversation-kv-store.ts';

const log = tagged('service-conversation');
const version = 1;
/**
 * Conversations that stay: as many of the last ones to be stored, and of the last ones in use. Whatever the cloud
 * doesn't have yet stays beside them.
 */
const keptCount = 10;

type Rows = ReadonlyMap<string, Conversation>;

/** The copies of recent conversations on this machine, by local id in the order of their first save. */
export class ConversationStorage {
  readonly #store: ConversationKvStore;
  readonly #queue = new SerialQueue();
  /** What is stored. Nobody else writes it, and reading it anew means parsing whole conversations. */
  #rows: Rows | undefined;

  constructor(store: ConversationKvStore) {
    this.#store = store;
  }

  loadConversations(): Promise<Rows> {
    return this.#queue.add(() => this.#load());
  }

  saveConversation(id: string, conversation: Conversation): Promise<void> {
    return this.#queue.add(async () => {
      const rows = await this.#load();
      await this.#write(new Map(rows).set(id, conversation));
      log.debug('saved conversations', rows.size);
    });
  }

  deleteConversations(ids: readonly string[]): Promise<void> {
    return this.#queue.add(async () => {
      const rows = await this.#load();
      const kept = new Map([...rows].filter(([id]) => !ids.includes(id)));
      const count = rows.size - kept.size;
      if (count === 0) return;
      await this.#write(kept);
      log.infoRemoteNoPii('deleted conversations', count);
    });
  }

  /** Forgets what it holds of a database that has been cleared. */
  clear(): Promise<void> {
    return this.#queue.add(() => {
      this.#rows = undefined;
    });
  }

  async #load(): Promise<Rows> {
    this.#rows ??= await this.#read();
    return prune(this.#rows);
  }

  async #read(): Promise<Rows> {
    const stored = await this.#store.get('conversations');
    if (stored.version !== version) return new Map();
    const rows = new Map(
      Object.entries(stored.rows).map(([id, row]) => [id, reviveConversation(row)]),
    );
    log.debug('loaded conversations', rows.size);
    return rows;
  }

  async #write(rows: Rows): Promise<void> {
    await this.#store.update('conversations', () => ({ rows: Object.fromEntries(rows), version }));
    this.#rows = rows;
  }
}

/** Times are texts in the database. */
export function reviveConversation(conversation: Conversation): Conversation {
  return { ...conversation, messages: conversation.messages.map(reviveMessage) };
}

function reviveMessage(message: ConversationMessage): ConversationMessage {
  return message.timestamp ? { ...message, timestamp: new Date(message.timestamp) } : message;
}

function prune(rows: Rows): Rows {
  if (rows.size <= keptCount) return rows;
  const all = [...rows];
  const newest = all.toSorted(([, a], [, b]) => compareValues(lastTimeOf(b), lastTimeOf(a)));
  const unsent = all.filter(([, row]) => row.isDirty || hasUnheardQuestion(row));
  return new Map([...all.slice(-keptCount), ...newest.slice(0, keptCount), ...unsent]);
}

function lastTimeOf({ messages }: Conversation): number {
  return messages.at(-1)?.timestamp?.getTime() || 0;
}
