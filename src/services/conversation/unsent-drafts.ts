import { isApiResponseError } from '#api/api-response-error.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { hasUnheardQuestion } from '#chat-model/conversation-info.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { TaskQueue } from '#runtime/task-queue.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { UnsentWork } from '#services/logout/left-work.ts';
import type { ConversationRegistry } from './conversation-registry.ts';
import type { ConversationStorage } from './conversation-storage.ts';

/** With many more, chats would be put away before their drafts have left. */
const mostAtOnce = 5;

interface LeftDraft {
  serverId: string;
  markdown: string;
  /** What the cloud had when it was begun. */
  base: string;
}

/** What was written in the drafts of chats, or asked there, while the cloud was away. */
export class UnsentDrafts implements UnsentWork {
  readonly #registry: ConversationRegistry;
  readonly #storage: ConversationStorage;

  constructor(registry: ConversationRegistry, storage: ConversationStorage) {
    this.#registry = registry;
    this.#storage = storage;
  }

  /** Tells how many the cloud hasn't taken. Questions aren't asked again: nobody would read the answers. */
  async sendAll(): Promise<number> {
    const ids = (await this.#find()).map(([id]) => id);
    const queue = new TaskQueue(mostAtOnce);
    const sending = Promise.all(
      ids.map((id) => queue.add(() => this.#registry.open(id).sendDraft())),
    );
    await withTimeLimit(sending, buildSettings.lastSendTimeLimitMs).catch(() => {});
    const asked = [...(await this.listChats()).values()].filter(hasUnheardQuestion);
    return (await this.#find()).length + asked.length;
  }

  async getUnsent(): Promise<readonly LeftDraft[]> {
    return (await this.#find()).map(([, conversation]) => {
      const { serverConversationId = '', markdownDraft = '', draftBase = '' } = conversation;
      return { serverId: serverConversationId, markdown: markdownDraft, base: draftBase };
    });
  }

  async takeBack(values: readonly unknown[]): Promise<void> {
    for (const left of values) {
      if (!isLeftDraft(left)) continue;
      const { serverId, markdown, base } = left;
      try {
        const { id } = await this.#registry.getConversationByServerId(serverId);
        const basis = base.trim() ? { owned: base, text: base } : undefined;
        await this.#registry.updateConversationDraft(id, markdown, basis);
      } catch (error) {
        const isDeleted = isApiResponseError(error) && error.status === 404;
        if (!isDeleted) throw error;
      }
    }
  }

  async #find(): Promise<[id: string, Conversation][]> {
    return [...(await this.listChats())].filter(
      ([, { isDirty, serverConversationId }]) => isDirty && serverConversationId,
    );
  }

  /** All of this machine, by their ids here. */
  async listChats(): Promise<Map<string, Conversation>> {
    const stored = await this.#storage.loadConversations();
    // What is in use is newer than its stored copy.
    return new Map([...stored, ...this.#registry.listKept()]);
  }
}

function isLeftDraft(value: unknown): value is LeftDraft {
  return (
    isRecord(value) &&
    [value.serverId, value.markdown, value.base].every((field) => typeof field === 'string')
  );
}
