import type { ChatSource } from '#chat-model/chat-source.ts';
import type { Conversation, ConversationMetadata } from '#chat-model/conversation.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { CompletionRecord, WorkflowAgent } from './contract.ts';
import type { UnsentPrompt } from './unsent-prompts.ts';

/** Everything that the conversation service keeps on this machine, beside what the cloud has. */
interface ConversationValues {
  /** Conversations by their local id. Rows of another version aren't read. */
  conversations: { rows: Record<string, Conversation>; version: number };
  /** The cloud's last list, as far as it is kept. */
  history: ConversationMetadata[];
  /** See `OpenAnswers`. */
  openAnswers: Record<string, number>;
  /** See `UnsentPrompts`. */
  unsentPrompts: Record<string, UnsentPrompt>;
  conversationsLogging: { isEnabled: boolean; rows: CompletionRecord[]; version: number };
  conversationsDiagnostics: { isEnabled: boolean };
  /** Agents by id. */
  agents: Record<string, WorkflowAgent>;
  /** Sources that workflow agents use, by uuid. */
  sources: Record<string, ChatSource>;
  userPreferences: UserPreferenceValues;
}

export interface UserPreferenceValues {
  version: number;
  /** Times are milliseconds since the epoch. */
  selectedModel?: { modelId: string; expiresAt: number };
  selectedAgent?: { agentId: string; expiresAt: number };
  enableWebSearch?: boolean;
}

const defaults: ConversationValues = {
  conversations: { rows: {}, version: 1 },
  history: [],
  openAnswers: {},
  unsentPrompts: {},
  conversationsLogging: { isEnabled: false, rows: [], version: 1 },
  conversationsDiagnostics: { isEnabled: false },
  agents: {},
  sources: {},
  userPreferences: { version: 1 },
};

export interface ConversationKvStore {
  get<Key extends keyof ConversationValues>(key: Key): Promise<ConversationValues[Key]>;
  /**
   * Writes what the function makes of the present value, and gives it. Changes run one after the
   * other, so none loses what another has written.
   *
   * @param session in which the cloud was asked for what is written: in a later one it changes nothing.
   */
  update<Key extends keyof ConversationValues>(
    key: Key,
    change: (value: ConversationValues[Key]) => ConversationValues[Key],
    session?: number,
  ): Promise<ConversationValues[Key]>;
  /** Number of the user: it grows when one signs out. */
  readonly session: number;
  /** Forgets everything before the next user comes. */
  clear(): Promise<void>;
}

export function createConversationKvStore(namespace: KvNamespace): ConversationKvStore {
  const storage = new StorageWithDefaults(namespace, defaults);
  const changes = new SerialQueue();
  let session = 0;
  return {
    get: (key) => storage.get(key),
    update: (key, change, from) =>
      changes.add(async () => {
        const before = await storage.get(key);
        if (from !== undefined && from !== session) return before;
        const value = change(before);
        await storage.set(key, value);
        return value;
      }),
    get session() {
      return session;
    },
    clear() {
      session += 1;
      return changes.add(() => storage.clear());
    },
  };
}
