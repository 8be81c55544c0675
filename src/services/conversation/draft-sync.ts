import type { Conversation, DraftBasis } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import type { ConversationServerClient } from '#chat-model/server-client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { CancellableOpQueue } from './cancellable-op-queue.ts';
import { joinDrafts } from './join-drafts.ts';
import { SeenDrafts, unseenMs } from './seen-drafts.ts';

const log = tagged('service-conversation');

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
  /** Milliseconds until the cloud has what was last said here. */
  settlesInMs: () => number;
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
  #isDisposed = false;

  constructor(around: DraftSurroundings) {
    this.#around = around;
  }

  async update(markdown: string, basis?: DraftBasis): Promise<Conversation> {
    const changed = await this.#around.change((old) => {
      const { markdownDraft: draft = '', isDirty, draftBase } = old;
      // Another window may have changed it before this one could show that.
      const isSeen = !basis || basis.owned === draft;
      return {
        ...old,
        markdownDraft: isSeen ? markdown : joinDrafts(basis.text, markdown, draft),
        isDirty: true,
        draftBase: isDirty ? draftBase : (draftBase ?? draft),
        arrivedDraft: undefined,
      };
    });
    void this.push(changed);
    return changed;
  }

  /** Sends what hasn't got through, and looks after what may have been overwritten. */
  goOn(conversation: Conversation | undefined): void {
    const { isDirty, draftBase } = conversation ?? {};
    const isSending = this.#around.queue.getOps().some(({ opInfo }) => opInfo === 'updateDraft');
    if (!conversation || isSending) return;
    if (isDirty || (draftBase !== undefined && !this.#nextLook)) void this.push(conversation);
  }

  /** Never fails. */
  async push(conversation: Conversation): Promise<void> {
    const { serverConversationId: serverId, markdownDraft: markdown } = conversation;
    const { queue, isAnswering } = this.#around;
    queue.cancelOps('updateDraft');
    // With the end of a turn, the cloud keeps the draft as the assistant has written it.
    if (!serverId || markdown === undefined || this.#isDisposed || isAnswering()) return;
    try {
      await queue.queueOp(() => this.send(serverId), 'updateDraft').promise;
    } catch (error) {
      // The draft stays dirty, so that it goes out with the next look at other devices.
      log.debug('The draft has not been accepted yet', error);
    }
  }

  async send(serverId: string): Promise<void> {
    const { server, get, note } = this.#around;
    this.#endWait();
    await this.#takeIn(serverId);
    const { markdownDraft: markdown, isDirty, draftBase } = await get();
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
    if (draftBase?.trim()) this.#lookAgain();
  }

  dispose(): void {
    this.#isDisposed = true;
    this.#endWait();
  }

  #endWait(): void {
    clearTimeout(this.#nextLook);
    this.#nextLook = undefined;
  }

  #lookAgain(): void {
    if (this.#isDisposed) return;
    this.#endWait();
    const look = async () => {
      this.#nextLook = undefined;
      this.goOn(await this.#around.get());
    };
    const delay = Math.max(unseenMs, this.#around.settlesInMs());
    this.#nextLook = setTimeout(() => {
      look().catch((error: unknown) => log.debug('The draft has not been looked at', error));
    }, delay).unref();
  }

  /** Joins the draft with what another machine has written there. */
  async #takeIn(serverId: string): Promise<void> {
    const { server, get, change, note, settlesInMs } = this.#around;
    const { draftBase, messages } = await get();
    // One that was emptied comes back with the cloud's answers.
    if (!draftBase?.trim()) return;
    this.#seen.beginWith(draftBase);
    // What the cloud has just after an answer may be the draft before it.
    if (settlesInMs() > 0) return;
    if (this.#seen.isLatest(await server.getDraft(serverId))) {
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
    const isOlder = last && !copy.messages.some(({ id }) => id === last.id);
    if (isOlder || this.#isDisposed) return;
    const original = this.#seen.findOriginal(theirs);
    this.#seen.add(theirs);
    await change((old) => {
      const draft = joinDrafts(original, old.markdownDraft ?? '', theirs);
      const isNew = draft !== old.markdownDraft;
      return {
        ...old,
        markdownDraft: draft,
        isDirty: draft !== theirs,
        ...(isNew && { arrivedDraft: draft }),
      };
    });
  }
}
