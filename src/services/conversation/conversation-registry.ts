import { randomUUID } from 'node:crypto';
import type { Observable } from 'rxjs';
import type {
  Conversation,
  ConversationMessage,
  ConversationMetadata,
  DraftBasis,
  ShareSettings,
} from '#chat-model/conversation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { IdentifiedConversation } from './contract.ts';
import {
  ConversationDataSync,
  type SyncOrigin,
  type SyncSurroundings,
} from './conversation-data-sync.ts';
import type { UpdateOptions } from './fold-messages.ts';

const log = tagged('service-conversation');
/** Conversations that are held at the same time. */
const capacity = 20;

/** The conversations that are in use. Ids are those on this machine unless they are called otherwise. */
export class ConversationRegistry {
  readonly #around: SyncSurroundings;
  /** The conversation that wasn't used for longest comes first. */
  readonly #entries = new Map<string, ConversationDataSync>();
  readonly #newIds = new Set<string>();
  /**
   * The cloud's ids of conversations that were put away. A window may still show one that isn't stored
   * any more.
   */
  readonly #formerServerIds = new Map<string, string>();
  /** Searches that are under way, by the cloud's id, so that no conversation is found as two. */
  readonly #searches = new Map<string, Promise<ConversationDataSync>>();

  constructor(around: SyncSurroundings) {
    this.#around = around;
  }

  /** Opening a conversation counts as a use. */
  open(id: string, serverId = this.#formerServerIds.get(id)): ConversationDataSync {
    const entry =
      this.#entries.get(id) ?? this.#create(id, { serverId, isNew: this.#newIds.has(id) });
    this.#entries.delete(id);
    this.#entries.set(id, entry);
    return entry;
  }

  /** Those in use, as they are now, without temporary ones. */
  listKept(): [id: string, conversation: Conversation][] {
    return [...this.#entries.values()].flatMap(({ id, kept }) => (kept ? [[id, kept]] : []));
  }

  getConversation(id: string): Promise<Conversation> {
    return this.open(id).get();
  }

  async getConversationByServerId(serverId: string): Promise<IdentifiedConversation> {
    const entry = await this.#findByServerId(serverId);
    return { ...(await entry.get()), id: entry.id };
  }

  getConversationObservable(id: string): Observable<Conversation> {
    return this.open(id).getObservable();
  }

  refreshConversation(id: string): void {
    this.open(id)
      .refresh()
      .catch((error: unknown) => {
        log.warnRemoteNoPii(`Failed to refresh conversation ${id}`, error);
      });
  }

  /** Whatever isn't held comes anew when somebody asks for it. */
  catchUp(id: string): void {
    this.#entries.get(id)?.catchUp();
  }

  /** Catches up with those that the cloud's list shows otherwise than this machine has them. */
  async compareWith(list: readonly ConversationMetadata[]): Promise<void> {
    const rows = new Map(list.map((row) => [row.serverConversationId, row]));
    for (const { entry, serverId } of await this.#listHeld()) {
      if (serverId) entry.compareWith(rows.get(serverId));
    }
  }

  /** The cloud's id first, if this machine knows it. */
  async idsOf(id: string): Promise<string[]> {
    const serverId = await this.open(id).findServerId();
    return serverId ? [serverId, id] : [id];
  }

  /** Nobody else can know the conversation, so that nobody needs to be asked for it. */
  noteNew(id: string): void {
    this.#newIds.add(id);
  }

  async createNewConversation(): Promise<IdentifiedConversation> {
    const id = randomUUID();
    this.noteNew(id);
    return { ...(await this.getConversation(id)), id };
  }

  updateConversationMessages(
    id: string,
    messages: readonly ConversationMessage[],
    options: UpdateOptions = {},
  ): Promise<Conversation> {
    const { serverConversationId } = options.response ?? {};
    return this.open(id, serverConversationId || undefined).updateMessages(messages, options);
  }

  updateConversationDraft(id: string, markdown: string, basis?: DraftBasis): Promise<Conversation> {
    return this.open(id).updateDraft(markdown, basis);
  }

  updateConversationShareSettings(id: string, settings: ShareSettings): Promise<Conversation> {
    return this.open(id).updateShareSettings(settings);
  }

  /** For a conversation that is in use; others get it from the cloud. Gives the former title. */
  async updateConversationTitleByServerId(
    serverId: string,
    title: string,
  ): Promise<string | undefined> {
    const held = (await this.#listHeld()).find((known) => known.serverId === serverId);
    if (!held) return undefined;
    const conversation = await held.entry.get().catch(() => undefined);
    if (!conversation) return undefined;
    await held.entry.updateTitle(title);
    return conversation.title ?? '';
  }

  /** Both ids of conversations that are named by either. */
  async resolveIds(ids: readonly string[]): Promise<{ localIds: string[]; serverIds: string[] }> {
    const held = await this.#listHeld();
    const rows = await this.#around.storage.loadConversations();
    const known = [
      ...held.map(({ entry, serverId }) => ({ id: entry.id, serverId })),
      ...Array.from(rows, ([id, row]) => ({ id, serverId: row.serverConversationId })),
    ];
    const named = known.filter(
      ({ id, serverId }) => ids.includes(id) || (serverId && ids.includes(serverId)),
    );
    const localIds = new Set(named.map(({ id }) => id));
    const serverIds = [
      ...named.flatMap(({ serverId }) => serverId || []),
      ...ids.filter((id) => !localIds.has(id)),
    ];
    return { localIds: [...localIds], serverIds: [...new Set(serverIds)] };
  }

  /** Either id will do. If the cloud refuses, this machine has no copy any more, but the history has them. */
  async deleteConversations(ids: readonly string[]): Promise<void> {
    const { storage, list, server } = this.#around;
    const { localIds, serverIds } = await this.resolveIds(ids);
    for (const id of localIds) await this.discard(id);
    await storage.deleteConversations(localIds);
    if (serverIds.length === 0) return;
    const deleted = await list.deleteCachedConversationMetadatas(serverIds);
    try {
      await server.deleteConversations(serverIds);
    } catch (error) {
      for (const metadata of deleted) {
        await list.updateCachedConversationMetadata(metadata.serverConversationId, metadata);
      }
      throw error;
    }
  }

  /** Forgets one that the cloud doesn't have any more. */
  async forget(id: string, serverId: string): Promise<void> {
    const { storage, list } = this.#around;
    await this.discard(id);
    await storage.deleteConversations([id]);
    await list.deleteCachedConversationMetadatas([serverId]);
  }

  /** Forgets a conversation that is kept nowhere else. */
  async discard(id: string): Promise<void> {
    const entry = this.#entries.get(id);
    this.#entries.delete(id);
    this.#newIds.delete(id);
    this.#formerServerIds.delete(id);
    await entry?.dispose();
  }

  /** Puts everything away, as when the user signs out. */
  async clear(): Promise<void> {
    const entries = [...this.#entries.values()];
    this.#entries.clear();
    this.#newIds.clear();
    this.#formerServerIds.clear();
    await Promise.all(entries.map((entry) => entry.dispose()));
  }

  #create(id: string, origin: SyncOrigin): ConversationDataSync {
    if (this.#entries.size >= capacity) this.#putOneAway();
    const entry = new ConversationDataSync(id, origin, this.#around);
    this.#entries.set(id, entry);
    return entry;
  }

  #putOneAway(): void {
    for (const entry of this.#entries.values()) {
      if (entry.isHeld) continue;
      this.#entries.delete(entry.id);
      if (entry.serverId) this.#formerServerIds.set(entry.id, entry.serverId);
      void entry.dispose();
      return;
    }
  }

  async #listHeld() {
    const entries = [...this.#entries.values()];
    return Promise.all(
      entries.map(async (entry) => ({ entry, serverId: await entry.findServerId() })),
    );
  }

  #findByServerId(serverId: string): Promise<ConversationDataSync> {
    const running = this.#searches.get(serverId);
    if (running) return running;
    const search = this.#search(serverId).finally(() => this.#searches.delete(serverId));
    this.#searches.set(serverId, search);
    return search;
  }

  async #search(serverId: string): Promise<ConversationDataSync> {
    // The history names chats like this that the cloud doesn't have yet.
    const own = this.#entries.get(serverId);
    if (own) return own;
    const held = (await this.#listHeld()).find((known) => known.serverId === serverId);
    if (held) {
      log.infoRemoteNoPii(`found in-memory conversation with server conversation ID: ${serverId}`);
      return held.entry;
    }
    const rows = await this.#around.storage.loadConversations();
    const stored = [...rows].find(
      ([id, row]) => row.serverConversationId === serverId || id === serverId,
    );
    log.infoRemoteNoPii(
      stored
        ? `found stored conversation with server conversation ID: ${serverId}`
        : `creating new conversation for server conversation ID: ${serverId}`,
    );
    if (stored?.[0] === serverId) return this.open(serverId);
    return this.open(stored?.[0] ?? randomUUID(), serverId);
  }
}
