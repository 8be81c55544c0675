/*
 * Keeps a switch and a list of completion records together under one key of the store. Each change
 * goes through the store's update and copies the other half along, so switching doesn't lose rows
 * and clearing doesn't switch off.
 */
import type { CompletionRecord, ConversationService } from './contract.ts';
import type { ConversationKvStore } from './conversation-kv-store.ts';

export type ConversationLog = Pick<
  ConversationService,
  | 'setConversationLoggingEnabled'
  | 'getConversationLoggingEnabled'
  | 'getConversationLoggingRows'
  | 'clearConversationLoggingRows'
> & {
  /** Adds a row. Only while the log is on. */
  getRowAppender(): Promise<((row: CompletionRecord) => Promise<void>) | undefined>;
};

/** Finished answers, for developers who have switched their log on. */
export function createConversationLog(store: ConversationKvStore): ConversationLog {
  const getConversationLoggingEnabled = async () =>
    (await store.get('conversationsLogging')).isEnabled;
  return {
    async setConversationLoggingEnabled(isEnabled) {
      await store.update('conversationsLogging', (log) => ({ ...log, isEnabled }));
    },
    getConversationLoggingEnabled,
    getConversationLoggingRows: async () => (await store.get('conversationsLogging')).rows,
    async clearConversationLoggingRows() {
      await store.update('conversationsLogging', (log) => ({ ...log, rows: [] }));
    },
    async getRowAppender() {
      // The switch is read when the appender is asked for, not again for each row.
      if (!(await getConversationLoggingEnabled())) return undefined;
      return async (row) => {
        // Starts from the rows at the time of the update, so rows added since the appender was
        // handed out stay.
        await store.update('conversationsLogging', (log) => ({ ...log, rows: [...log.rows, row] }));
      };
    },
  };
}
