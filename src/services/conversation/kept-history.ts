import type { ConversationMetadata } from '#chat-model/conversation.ts';
import type { ConversationKvStore } from './conversation-kv-store.ts';

/** More than the navigation shows; who looks for older chats needs the cloud anyway. */
const keptRows = 100;

/** The first rows of the history as they were last, for starts before the cloud has answered. */
export interface KeptHistory {
  read(): Promise<ConversationMetadata[]>;
  write(list: readonly ConversationMetadata[]): Promise<void>;
}

export function createKeptHistory(store: ConversationKvStore): KeptHistory {
  return {
    read: async () => (await store.get('history')).map(revive),
    async write(list) {
      await store.update('history', () => list.slice(0, keptRows));
    },
  };
}

/** Times are texts in the database. */
function revive(row: ConversationMetadata): ConversationMetadata {
  const toDate = (time: Date | undefined) => time && new Date(time);
  return {
    ...row,
    created: toDate(row.created),
    updated: toDate(row.updated),
    pinnedTs: toDate(row.pinnedTs),
  };
}
