import { isRefusal } from '#api/send-queue.ts';
import type { Conversation, DraftBasis } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import type { ConversationServerClient } from '#chat-model/server-client.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import { type CancellableOpQueue, OperationCancelled } from './cancellable-op-queue.ts';
import { joinDrafts } from './join-drafts.ts';
import { SeenDrafts } from './seen-drafts.ts';

const log = tagged('service-conversation');
/** Milliseconds between two looks at whether another machine has overwritten what was sent last. */
const checkMs = 5000;

export interface DraftSurroundings {
  server: Pick<
    ConversationServerClient,
    'getDraft' | 'getConversation' | 'updateConversationDraft'
  >;
  queue: CancellableOpQueue;
  get: () => Promise<Conversation>;
  change: (change: (old: Conversation) => Conversation) => Promise<Conversation>;
  /** The same for what the cloud has only confirmed. */
  note: (change: (old: Conversation) => Conversation) => void;
  isAnswering: () => boolean;
  /** The cloud may still write a draft that the user has stopped. */
  isDraftStopped: () => boolean;
  /** The draft before the last answer, empty when there was none. Undefined when the cloud surely has the answer. */
  getFormerDraft: () => string | undefined;
}

/**
 * The draft of one conversation, written here and on other machines. The cloud keeps what it gets last and tells
 * nobody whose words that has overwritten. So each machine looks there before it sends its draft, and once more when
 * all others must have seen that: what is missing by then goes there again.
 */
export class DraftSync {
  readonly #around: DraftSurroundings;
  readonly #seen = new SeenDrafts();
  #nextLook: ReturnType<typeof setTimeout> | undefined;
  readonly #backoff = new Backoff(buildSettings.resendDelayMs, buildSettings.longestResendDelayMs);
  /** Until then, what is written waits. Milliseconds, of the clock of this process. */
  #restEndMs = Number.NEGATIVE_INFINITY;
  #isDisposed = false;

  constructor(around: DraftSurroundings) {
    this.#around = around;
  }

  get #restMs(): number {
    return Math.max(0, this.#restEndMs - performance.now());
  }

  async update(markdown: string, basis?: DraftBasis): Promise<Conversation> {
    const changed = await this.#around.change((old) => {
      const { markdownDraft: draft = '', isDirty, draftBase } = old;
      // Another window may have changed it before this one could show that.
      const isSeen = !basis || basis.owned === draft;
      const changed = isSeen ? markdown : joinDrafts(basis.text, markdown, draft);
      if (!isDirty && draftBase === undefined) this.#seen.beginAnew(draft);
      return {
        ...old,
        markdownDraft: changed,
        isDirty: true,
        draftBase: isDirty ? draftBase : (draftBase ?? draft),
        // What is written in one window comes to all others.
        arrivedDraft: basis && changed,
      };
    });
    if (this.#restMs > 0) this.#lookAgain(this.#restMs);
    else void this.push(changed);
    return changed;
  }

  /** Sends what hasn't got through, and looks after what may have been overwritten. */
  goOn(conversation: Conversation | undefined): void {
    const { isDirty, draftBase } = conversation ?? {};
    if (!conversation || this.#isSending) return;
    if (isDirty || (draftBase !== undefined && !this.#nextLook)) void this.push(conversation);
  }

  /** Brings what was written on other machines, also when nothing was written here. */
  catchUp(conversation: Conversation | undefined): void {
    if (!conversation?.markdownDraft || this.#isSending || this.#restMs > 0) return;
    void this.push(conversation);
  }

  get #isSending(): boolean {
    return this.#around.queue.getOps().some(({ opInfo }) => opInfo === 'updateDraft');
  }

  /** Never fails. */
  async push(conversation: Conversation): Promise<void> {
    const { serverConversationId: serverId, markdownDraft: markdown } = conversation;
    const { queue, isAnswering } = this.#around;
    queue.cancelOps('updateDraft');
    // With the end of a turn, the cloud keeps the draft as the assistant has written it.
    if (!serverId || markdown === undefined || this.#isDisposed || isAnswering()) return;
    try {
      await queue.queueOp(() => this.#send(serverId), 'updateDraft').promise;
    } catch (error) {
      log.debug('The draft has not been accepted yet', error);
      if (error instanceof OperationCancelled) return;
      // One that is refused stays dirty, and goes out with the next look at other devices.
      if (!isRefusal(error)) {
        this.#lookAgain(this.#backoff.millis);
        this.#backoff.stepUp();
      }
    }
  }

  async #send(serverId: string): Promise<void> {
    const { server, get, note, getFormerDraft } = this.#around;
    this.#endWait();
    try {
      await this.#takeIn(serverId);
    } catch (error) {
      // The cloud may not have the chat yet.
      if (getFormerDraft() === undefined) throw error;
    }
    const { markdownDraft: markdown, isDirty } = await get();
    if (isDirty && markdown !== undefined) {
      await server.updateConversationDraft(serverId, markdown);
      this.#seen.add(markdown);
      note((old) => ({
        ...old,
        isDirty: old.markdownDraft !== markdown,
        // Without one, nothing can be joined.
        draftBase: old.draftBase?.trim() ? old.draftBase : undefined,
      }));
    }
    this.#backoff.reset();
    const { isDirty: isBehind, draftBase } = await get();
    if (isBehind && markdown !== undefined) this.#lookAgain(this.#restMs);
    else if (draftBase?.trim()) this.#lookAgain(checkMs);
  }

  dispose(): void {
    this.#isDisposed = true;
    this.#endWait();
  }

  #endWait(): void {
    clearTimeout(this.#nextLook);
    this.#nextLook = undefined;
  }

  /** @param delay milliseconds. */
  #lookAgain(delay: number): void {
    if (this.#isDisposed) return;
    this.#endWait();
    const look = async () => {
      this.#nextLook = undefined;
      this.goOn(await this.#around.get());
    };
    this.#nextLook = setTimeout(() => {
      look().catch((error: unknown) => log.debug('The draft has not been looked at', error));
    }, delay).unref();
  }

  /** The cloud sends a part of the chat with its draft, which may be long. */
  #rest(lookMs: number): void {
    const { draftSendIntervalMs, draftSendRestFactor } = buildSettings;
    const restMs = Math.min(draftSendIntervalMs, lookMs * draftSendRestFactor);
    this.#restEndMs = performance.now() + restMs;
  }

  /** Joins the draft with what another machine has written there. */
  async #takeIn(serverId: string): Promise<void> {
    const { server, get, change, note, getFormerDraft, isDraftStopped } = this.#around;
    const { messages, isDirty: isChanged, markdownDraft, draftBase } = await get();
    const begun = draftBase ?? (isChanged ? undefined : markdownDraft);
    // One that was emptied comes back with the cloud's answers.
    if (!begun?.trim() || isDraftStopped()) return;
    this.#seen.beginWith(begun);
    const startedAt = performance.now();
    const present = await server.getDraft(serverId);
    this.#rest(performance.now() - startedAt);
    if (this.#seen.isLatest(present)) {
      const known = this.#seen.findKnown();
      const isKnown = this.#seen.isLatest(known);
      note((old) => {
        const base = isKnown && !old.isDirty ? undefined : known;
        return base === old.draftBase ? old : { ...old, draftBase: base };
      });
      return;
    }
    const { conversation: copy } = await server.getConversation(serverId);
    const { markdownDraft: theirs = '' } = copy;
    const last = messages.findLast((message) => !isFromHere(message));
    const former = getFormerDraft();
    const hasAnswer = !last || copy.messages.some(({ id }) => id === last.id);
    const isOlder = former !== undefined && (!hasAnswer || !theirs.trim());
    if (isOlder || this.#isDisposed) return;
    const original = this.#seen.findOriginal(theirs, former);
    this.#seen.beginWith(theirs);
    await change((old) => {
      const draft = joinDrafts(original, old.markdownDraft ?? '', theirs);
      const isNew = draft !== old.markdownDraft;
      return {
        ...old,
        markdownDraft: draft,
        isDirty: draft !== theirs,
        // Whoever has written that has seen all that was written here, and may take it out again.
        draftBase: draft === theirs ? undefined : theirs,
        ...(isNew && { arrivedDraft: draft }),
      };
    });
  }
}
