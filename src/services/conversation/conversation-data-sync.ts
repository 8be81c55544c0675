import { isDeepStrictEqual } from 'node:util';
import { Observable, ReplaySubject } from 'rxjs';
import { isApiResponseError } from '#api/api-response-error.ts';
import type {
  Conversation,
  ConversationMessage,
  ConversationMetadata,
  DraftBasis,
  ShareSettings,
} from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { hideSecretAnswers } from '#chat-model/secret-answers.ts';
import type { ConversationServerClient, StoredConversation } from '#chat-model/server-client.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { CancellableOpQueue, OperationCancelled } from './cancellable-op-queue.ts';
import type {
  ConversationBroadcaster,
  ConversationUpdateBroadcast,
} from './conversation-broadcaster.ts';
import type { ConversationListCache } from './conversation-list-cache.ts';
import type { ConversationStorage } from './conversation-storage.ts';
import { DraftSync } from './draft-sync.ts';
import {
  foldMessages,
  isUnfinished,
  settleInterrupted,
  type UpdateOptions,
} from './fold-messages.ts';
import { mergeServerCopy, type ServerCopy } from './merge-server-copy.ts';
import type { OpenAnswers } from './open-answers.ts';
import { ThrottledSaver } from './throttled-saver.ts';

const log = tagged('service-conversation');
/** Milliseconds. Whole conversations are written. */
const saveIntervalMs = 1000;
/** Milliseconds after which the cloud has what was last said here. */
const settlingMs = 20_000;
/** Milliseconds in which another instance may tell of a conversation that isn't known here. */
const broadcastWaitMs = 1000;
/** Milliseconds that a question waits for what was said on other devices. The cloud joins both later anyway. */
const longestLookMs = 2000;

export interface SyncSurroundings {
  storage: ConversationStorage;
  server: ConversationServerClient;
  list: ConversationListCache;
  broadcaster: ConversationBroadcaster;
  openAnswers: OpenAnswers;
  /** Ends a conversation that was deleted on another device. */
  onDeletedElsewhere: (id: string, serverId: string) => Promise<void>;
}

type FetchedCopy = ServerCopy & StoredConversation;

export interface SyncOrigin {
  /** The cloud's id, when the conversation was asked for by that. */
  serverId?: string | undefined;
  /** The conversation's id was just made here, so nobody else can know it. */
  isNew?: boolean;
}

export function emptyConversation(): Conversation {
  return { messages: [], suggestedQueries: [] };
}

/**
 * One conversation: what every window observes, kept in step with this machine's storage and the
 * cloud. Records are never changed, only replaced.
 */
export class ConversationDataSync {
  readonly id: string;
  /** The user has stopped the last answer: the next question may reach the cloud before it has stored the words. */
  hasStoppedAnswer = false;
  readonly #around: SyncSurroundings;
  readonly #origin: SyncOrigin;
  #current: Conversation | undefined;
  #loading: Promise<Conversation> | undefined;
  readonly #states = new ReplaySubject<Conversation>(1);
  readonly #queue = new CancellableOpQueue();
  readonly #saver: ThrottledSaver<Conversation>;
  readonly #draft: DraftSync;
  readonly #unsubscribe: () => void;
  #broadcastWait: ((conversation: Conversation) => void) | undefined;
  /** Questions whose turn hasn't come: windows see them and they are kept, but no answer has them yet. */
  #waiting: readonly ConversationMessage[] = [];
  /** Turns that are running, and whether the cloud's copy is to be fetched when they have ended. */
  #turnCount = 0;
  #lastTurnEnd = Number.NEGATIVE_INFINITY;
  /** The draft before the last turn. */
  #formerDraft: string | undefined;
  #isRefreshDue = false;
  #isUnsaved = false;
  #isDisposed = false;
  /** When it was last changed here or compared with the cloud's copy. */
  #upToDateAt = performance.now();
  /** Of the cloud's copy, when it was last fetched. */
  #copyChangedAt: Date | undefined;
  /** The cloud has it, but doesn't list it. */
  #isUnlisted = false;

  constructor(id: string, origin: SyncOrigin, around: SyncSurroundings) {
    this.id = id;
    this.#origin = origin;
    this.#around = around;
    this.#saver = new ThrottledSaver(
      (conversation) => around.storage.saveConversation(id, this.#withWaiting(conversation)),
      saveIntervalMs,
    );
    this.#draft = new DraftSync({
      server: around.server,
      queue: this.#queue,
      get: () => this.get(),
      change: (change) => this.#change(change),
      note: (change) => this.#note(change),
      isAnswering: () => this.#turnCount > 0,
      isDraftStopped: () => !this.#isSettled && this.#isInterrupted,
      getFormerDraft: () => (this.#isSettled ? undefined : (this.#formerDraft ?? '')),
    });
    this.#unsubscribe = around.broadcaster.subscribe(id, (update) => this.#receive(update));
    // Whoever wants the conversation gets the failure.
    this.get().catch(() => {});
  }

  /** Would be lost, or would lose its answer, if it were put away. */
  get isHeld(): boolean {
    return this.#turnCount > 0 || this.#isUnsaved;
  }

  /** As it is now, if it is loaded and may be found later. */
  get kept(): Conversation | undefined {
    return this.#isUnsaved ? undefined : this.#current;
  }

  /** The cloud's id as far as it is known now. */
  get serverId(): string | undefined {
    return this.#current ? this.#current.serverConversationId : this.#origin.serverId;
  }

  /** The same after a look at what is stored, but without waiting for the cloud. Never fails. */
  async findServerId(): Promise<string | undefined> {
    if (this.#current || this.serverId) return this.serverId;
    const conversation = await this.get().catch(() => undefined);
    return conversation?.serverConversationId;
  }

  get(): Promise<Conversation> {
    if (this.#current) return Promise.resolve(this.#current);
    if (this.#loading) return this.#loading;
    const loading = this.#load().then((loaded) => {
      // A broadcast may have come first.
      if (!this.#current) this.#setCurrent(loaded);
      return this.#current ?? loaded;
    });
    this.#loading = loading;
    const end = () => {
      this.#loading = undefined;
    };
    // After a failure the next caller tries again.
    loading.then(end, end);
    return loading;
  }

  /** Begins without messages: for a conversation that can't be loaded and goes on all the same. */
  startEmpty(): Conversation {
    const { serverId } = this.#origin;
    const empty = { serverConversationId: serverId, clientConversationId: this.id };
    if (!this.#current) this.#setCurrent({ ...emptyConversation(), ...empty });
    return this.#current ?? emptyConversation();
  }

  /** While a turn runs, its answer is newer than what the cloud has: the refresh waits for its end. */
  async refresh(): Promise<void> {
    this.#queue.cancelOps('refresh');
    const { serverConversationId: serverId } = await this.get();
    if (!serverId || this.#isDisposed) return;
    if (this.isHeld) {
      this.#isRefreshDue = true;
      return;
    }
    try {
      const op = this.#queue.queueOp(() => this.#fetch(serverId), 'refresh');
      await this.#take(await op.promise);
    } catch (error) {
      if (error instanceof OperationCancelled) return;
      if (!this.#isGone(error) || this.#hasUnsentWork() || this.isHeld) throw error;
      await this.#around.onDeletedElsewhere(this.id, serverId);
    }
  }

  /** The cloud has no such conversation any more. One that has just begun may not be stored yet. */
  #isGone(error: unknown): boolean {
    return this.#isSettled && isApiResponseError(error) && error.status === 404;
  }

  get #isInterrupted(): boolean {
    return this.hasStoppedAnswer || this.#current?.messages.at(-1)?.status === 'error';
  }

  get #isSettled(): boolean {
    return performance.now() - this.#lastTurnEnd >= settlingMs;
  }

  #hasUnsentWork(): boolean {
    const { isDirty, messages = [] } = this.#current ?? {};
    return isDirty || messages.some((message) => isQuestion(message) && isFromHere(message));
  }

  /**
   * The conversation before a question, with what was said on other devices. One that was deleted there begins
   * anew in the cloud, as the user goes on with it.
   */
  async lookElsewhere(before: Conversation): Promise<Conversation> {
    const { serverConversationId: serverId } = before;
    if (!serverId) return before;
    try {
      const copy = await withTimeLimit(this.#fetch(serverId), longestLookMs);
      return mergeServerCopy(copy, before, this.id);
    } catch (error) {
      if (!this.#isGone(error)) {
        log.debug('A question goes out without a look at other devices', error);
        return before;
      }
      await this.#around.list.deleteCachedConversationMetadatas([serverId]);
      // The draft went with the chat: the new one has none until it gets it from here.
      const beginAnew = (old: Conversation) => ({
        ...old,
        serverConversationId: undefined,
        isDirty: Boolean(old.isDirty || old.markdownDraft),
        draftBase: undefined,
      });
      await this.#change(beginAnew);
      return beginAnew(before);
    }
  }

  /** @param row of the cloud's list, undefined when it isn't there. */
  compareWith(row: ConversationMetadata | undefined): void {
    if (this.isHeld || (!row && this.#isUnlisted)) return;
    this.#isUnlisted = !row;
    const isSame =
      row?.updated?.getTime() === this.#copyChangedAt?.getTime() &&
      (row?.title || '') === (this.#current?.title || '');
    if (!row || !isSame) this.#refreshInBackground();
    if (!row) return;
    // The list doesn't tell of changes in drafts.
    if (this.#states.observed) this.#draft.catchUp(this.#current);
    else this.#draft.goOn(this.#current);
  }

  /**
   * Shows and keeps a question that waits for the end of another turn.
   *
   * @returns ends that: from then on its own turn shows it.
   */
  holdQuestion(question: readonly ConversationMessage[]): () => void {
    this.#waiting = [...this.#waiting, ...question];
    // The question's turn tells the user when the conversation can't be loaded.
    this.#change((old) => old).catch(() => {});
    return () => {
      this.#waiting = this.#waiting.filter((message) => !question.includes(message));
    };
  }

  #withWaiting(conversation: Conversation): Conversation {
    if (this.#waiting.length === 0) return conversation;
    const messages = hideSecretAnswers([...conversation.messages, ...this.#waiting]);
    return { ...conversation, messages };
  }

  /** Other devices may have gone on with it. */
  catchUp(): void {
    if (this.isHeld) return;
    if (performance.now() - this.#upToDateAt < settlingMs) {
      this.#draft.catchUp(this.#current);
      return;
    }
    this.#upToDateAt = performance.now();
    this.#refreshInBackground();
  }

  /** Keeps the conversation from being put away, and its answer from being replaced. */
  beginTurn(): () => void {
    if (this.#turnCount === 0) this.#formerDraft = this.#current?.markdownDraft;
    this.#turnCount += 1;
    return () => {
      this.#turnCount -= 1;
      this.#lastTurnEnd = performance.now();
      if (this.#turnCount === 0) this.#draft.goOn(this.#current);
      if (this.#isRefreshDue && !this.isHeld) this.#refreshInBackground();
    };
  }

  /** Whoever has brought an answer has gone. It may go on in the cloud. */
  async endBroughtAnswer(): Promise<void> {
    const { messages } = await this.get();
    if (!messages.some(isUnfinished)) return;
    await this.refresh().catch((error: unknown) => {
      log.warnRemoteNoPii(`Failed to refresh conversation ${this.id}`, error);
    });
    // Another answer may have begun.
    if (!this.isHeld) await this.#change(settleInterrupted);
  }

  updateMessages(
    messages: readonly ConversationMessage[],
    options: UpdateOptions = {},
  ): Promise<Conversation> {
    const saving = options.skipPersistenceToStorage ? 'skip' : 'save';
    return this.#change((old) => foldMessages(old, messages, options), saving);
  }

  updateDraft(markdown: string, basis?: DraftBasis): Promise<Conversation> {
    return this.#draft.update(markdown, basis);
  }

  /** Resolves when the cloud has the draft, or hasn't taken it. */
  async sendDraft(): Promise<void> {
    await this.#draft.push(await this.get());
  }

  /** Shows that nothing comes of the answer for long, until its next message comes. */
  async noteSilence(): Promise<void> {
    await this.#change((old) => ({ ...old, isSilent: true }));
  }

  async updateTitle(title: string): Promise<void> {
    await this.#change((old) => ({ ...old, title }));
  }

  updateShareSettings(shareSettings: ShareSettings): Promise<Conversation> {
    return this.#change((old) => ({ ...old, shareSettings }));
  }

  /** The current state first. Ends when the conversation is put away or deleted. */
  getObservable(): Observable<Conversation> {
    return new Observable((subscriber) => {
      const subscription = this.#states.subscribe(subscriber);
      this.get().catch((thrown: unknown) => {
        if (subscriber.closed) return;
        reportNonFatalError(ensureErrorObject(thrown), 'Failed to load initial conversation data');
        if (this.#current) return;
        subscriber.next({ ...emptyConversation(), serverConversationId: this.#origin.serverId });
      });
      return subscription;
    });
  }

  /** Resolves when everything is written. What still arrives is dropped. */
  async dispose(): Promise<void> {
    this.#isDisposed = true;
    this.#unsubscribe();
    this.#draft.dispose();
    this.#queue.cancelAllOps();
    this.#states.complete();
    await this.#saver.flush();
  }

  async #load(): Promise<Conversation> {
    const stored = (await this.#around.storage.loadConversations()).get(this.id);
    if (stored) {
      const serverId = this.#origin.serverId ?? stored.serverConversationId;
      // The user sees what this machine has, and the cloud's copy when it comes.
      if (serverId) {
        queueMicrotask(() => {
          this.#sendDraftAndRefresh().catch((error: unknown) => {
            log.warnRemoteNoPii(`Failed to refresh conversation ${this.id}`, error);
          });
        });
      }
      return settleInterrupted({ ...stored, serverConversationId: serverId });
    }
    if (this.#origin.serverId) {
      const copy = await this.#fetch(this.#origin.serverId);
      const merged = mergeServerCopy(copy, undefined, this.id);
      this.#keep(merged, copy.metadata);
      return merged;
    }
    if (this.#origin.isNew) {
      log.infoRemoteNoPii(`New conversation ${this.id} created locally`);
      return { ...emptyConversation(), clientConversationId: this.id };
    }
    log.infoRemoteNoPii(`Conversation ${this.id} not found locally, waiting for broadcast`);
    return this.#waitForBroadcast();
  }

  /** A draft that hasn't got through goes first, or the cloud's older one would come back. */
  async #sendDraftAndRefresh(): Promise<void> {
    const conversation = await this.get();
    const { isDirty, markdownDraft, draftBase } = conversation;
    if (isDirty && markdownDraft === undefined) {
      log.warnRemoteNoPii(`found dirty conversation but no draft to save: ${this.id}`);
    }
    if (isDirty || draftBase !== undefined) await this.#draft.push(conversation);
    this.#refreshInBackground();
  }

  #refreshInBackground(): void {
    this.#isRefreshDue = false;
    this.refresh().catch((error: unknown) => {
      log.warnRemoteNoPii(`Failed to refresh conversation ${this.id}`, error);
    });
  }

  async #fetch(serverId: string): Promise<FetchedCopy> {
    const { server, openAnswers } = this.#around;
    const copy = await server.getConversation(serverId);
    const changedAt = copy.metadata?.updated;
    this.#copyChangedAt = changedAt;
    return { ...copy, changedAt, isCutOff: await openAnswers.isCutOff(serverId, changedAt) };
  }

  async #take(copy: FetchedCopy): Promise<void> {
    if (this.#isDisposed) return;
    const merged = mergeServerCopy(copy, this.#current, this.id);
    const { markdownDraft: draft, arrivedDraft } = this.#current ?? {};
    const isNew = draft !== undefined && merged.markdownDraft !== draft;
    const arrived = isNew ? merged.markdownDraft : arrivedDraft;
    if (arrived !== undefined) merged.arrivedDraft = arrived;
    if (!isDeepStrictEqual(merged, this.#current)) this.#setCurrent(merged);
    this.#keep(merged, copy.metadata);
    this.#draft.goOn(merged);
  }

  #keep(conversation: Conversation, metadata: StoredConversation['metadata']): void {
    if (this.#isDisposed) return;
    this.#saver.save(conversation);
    if (!metadata) return;
    this.#around.list
      .updateCachedConversationMetadata(metadata.serverConversationId, metadata)
      .catch((error: unknown) => log.warnRemoteNoPii('The history has not loaded', error));
  }

  /** For what the cloud has confirmed: what it sends just now isn't older than that. */
  #note(change: (old: Conversation) => Conversation): void {
    if (!this.#current || this.#isDisposed) return;
    const changed = change(this.#current);
    if (changed === this.#current) return;
    this.#setCurrent(changed);
    if (!this.#isUnsaved) this.#saver.save(changed);
  }

  async #change(
    change: (old: Conversation) => Conversation,
    saving: 'save' | 'skip' | 'as before' = 'as before',
  ): Promise<Conversation> {
    const loaded = await this.get();
    // Somebody else may have changed it while this one waited.
    const changed = change(this.#current ?? loaded);
    if (this.#isDisposed) return changed;
    if (saving !== 'as before') this.#isUnsaved = saving === 'skip';
    if (!this.#isUnsaved) this.#saver.save(changed);
    this.#setCurrent(changed);
    // What the cloud sends now may be older than the change.
    if (this.#queue.cancelOps('refresh')) this.#refreshInBackground();
    return changed;
  }

  #setCurrent(conversation: Conversation): void {
    this.#upToDateAt = performance.now();
    this.#current = conversation;
    this.#states.next(this.#withWaiting(conversation));
  }

  #waitForBroadcast(): Promise<Conversation> {
    return new Promise((resolve) => {
      const timer = setTimeout(() => {
        this.#broadcastWait = undefined;
        log.warnRemoteNoPii(`Broadcast timeout for conversation ${this.id}`);
        resolve(emptyConversation());
      }, broadcastWaitMs);
      this.#broadcastWait = (conversation) => {
        clearTimeout(timer);
        this.#broadcastWait = undefined;
        resolve(conversation);
      };
    });
  }

  #receive({ messages, metadata, isStreaming }: ConversationUpdateBroadcast): void {
    if (messages.length === 0) {
      log.warnRemoteNoPii(`Ignoring broadcast with no messages for conversation ${this.id}`);
      return;
    }
    const { suggestedQueries = [], ...rest } = metadata;
    const conversation = { ...this.#current, ...rest, messages, suggestedQueries };
    this.#broadcastWait?.(conversation);
    // The sender has stored it, and the cloud has the final copy.
    if (isStreaming) this.#setCurrent(conversation);
    else this.#refreshInBackground();
  }
}
