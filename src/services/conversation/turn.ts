import { isDeepStrictEqual } from 'node:util';
import { fromEvent, type Observable, takeUntil } from 'rxjs';
import type { AnswerQuestion } from '#chat-model/answer-question.ts';
import type { Conversation, ConversationMessage, TurnResponse } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { findLastTurn } from '#chat-model/last-turn.ts';
import { messageFromProto } from '#chat-model/message-conversion.ts';
import { buildPendingMessages, type PendingTurn } from '#chat-model/pending-messages.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { isAnswerWritten } from '#chat-model/progress.ts';
import { hideSecretAnswers } from '#chat-model/secret-answers.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationSnapshot, ConversationStreamError } from '#services/hvk-api/contract.ts';
import type { ConversationBroadcaster } from './conversation-broadcaster.ts';
import type { ConversationDataSync } from './conversation-data-sync.ts';
import { createErrorMessage, settleMessages } from './fold-messages.ts';
import {
  createSourceRestorer,
  mergeStreamedMessages,
  type RestoreSources,
} from './merge-streamed-messages.ts';
import type { OpenAnswers } from './open-answers.ts';
import { messagesOf, withPendingTurn } from './pending-turn.ts';
import {
  failureText,
  lacksAnswer,
  type ShownProgress,
  toTurnResponse,
  withProgress,
} from './turn-answer.ts';
import { createTurnQuestion } from './turn-question.ts';

const log = tagged('service-conversation');
/** Milliseconds: a frame. Windows can't show more, and each state is the whole conversation. */
const frameMs = 16;
/** How much longer this process does other things than show a growing answer. */
const restFactor = 4;
/** Milliseconds between two writes of a growing answer. */
const saveIntervalMs = 5000;
/** Milliseconds. Hardly ever does anybody listen, and each broadcast copies the whole conversation. */
const broadcastIntervalMs = 1000;

export type TurnAnswer = ConversationSnapshot | ConversationStreamError;

export interface TurnSurroundings {
  broadcaster: ConversationBroadcaster;
  openAnswers: OpenAnswers;
  ask: (question: AnswerQuestion) => Observable<TurnAnswer>;
  /** Whether the cloud is to take the history from its own copy. */
  canExcludeHistory: () => Promise<boolean>;
  /** Brings the conversation to the top of the history, with the title that it has got. */
  noteInHistory: (serverId: string, id: string) => Promise<void>;
  /** Lists a chat that the cloud doesn't know yet. */
  noteUnheard: (id: string, conversation: Conversation) => void;
  /** Gets each part of the answer, for developers who follow what the assistant sends. */
  record: (answer: TurnAnswer) => void;
}

/**
 * One question and its answer. The conversation shows the posted messages at once, then each state of
 * the answer, and always ends with nothing pending.
 */
export class Turn {
  /** What the page has shown while the answer came. */
  progress: ShownProgress | undefined;
  readonly #request: PostMessageRequest;
  readonly #sync: ConversationDataSync;
  readonly #around: TurnSurroundings;
  readonly #stop = new AbortController();
  #isDiscarded = false;
  /** The messages before the turn. */
  #existing: ConversationMessage[] = [];
  #hadServerId = false;
  /** The title as the assistant knows it. The user may have given another one meanwhile. */
  #title: string | undefined;
  /** The draft as the assistant has ended it, while the questions that may follow still come. */
  #endedDraft: string | undefined;
  #excludesHistory = false;
  readonly #pending: PendingTurn;
  /** All messages before the answer, with those that were posted. */
  #posted: ConversationMessage[] = [];
  #restoreSources: RestoreSources | undefined;
  #latest: ConversationSnapshot | undefined;
  #showTimer: ReturnType<typeof setTimeout> | undefined;
  #nextShow = Number.NEGATIVE_INFINITY;
  #hasShown = false;
  #lastSave = Number.NEGATIVE_INFINITY;
  #nextBroadcast = Number.NEGATIVE_INFINITY;

  constructor(request: PostMessageRequest, sync: ConversationDataSync, around: TurnSurroundings) {
    this.#request = request;
    this.#sync = sync;
    this.#around = around;
    this.#pending = buildPendingMessages(request);
  }

  /** The messages that are posted, as they are shown until the assistant repeats them. */
  get question(): readonly ConversationMessage[] {
    return messagesOf(this.#pending);
  }

  /** Nothing has come yet that answers the question. */
  get isUnanswered(): boolean {
    return (
      !this.#stop.signal.aborted &&
      (!this.#latest || lacksAnswer(this.#latest, this.#request, this.#existing))
    );
  }

  /** Ends the turn: what the assistant has said stays. */
  cancel(): void {
    this.#stop.abort();
  }

  /** The same for a conversation that is being deleted: nothing more is written. */
  discard(): void {
    this.#isDiscarded = true;
    this.cancel();
  }

  /** Fails only for what is wrong here; the conversation shows that like any other failure. */
  async run(): Promise<void> {
    const endTurn = this.#sync.beginTurn();
    try {
      // The question isn't lost because the cloud couldn't say what came before it.
      await this.#answer(await this.#sync.get().catch(() => this.#sync.startEmpty()));
    } finally {
      endTurn();
      this.#noteInHistory();
    }
  }

  #noteInHistory(): void {
    const { serverConversationId: serverId } = this.#latest ?? {};
    if (!serverId || this.#isDiscarded || this.#request.skipPersistence) return;
    this.#around.noteInHistory(serverId, this.#sync.id).catch((error: unknown) => {
      log.warnRemoteNoPii('The history has not heard of a turn', error);
    });
  }

  async #answer(before: Conversation): Promise<void> {
    this.#beginAfter(before);
    try {
      await this.#post();
      this.#excludesHistory = await this.#mayExcludeHistory();
      const conversation = await this.#lookElsewhere(before);
      if (!this.#hadServerId && !this.#request.skipPersistence && !this.#isDiscarded) {
        this.#around.noteUnheard(this.#sync.id, await this.#sync.get());
      }
      const question = createTurnQuestion({
        request: this.#request,
        conversation,
        existing: this.#existing,
        pending: this.#pending,
        conversationId: this.#sync.id,
        excludeHistory: this.#excludesHistory,
      });
      const error = await this.#follow(this.#around.ask(question));
      if (this.#stop.signal.aborted) await this.#end(settleMessages(this.#shown('streaming')));
      else if (error || !this.#latest) await this.#fail(error);
      // The cloud may have sent the chat without the question. It stands here in any case.
      else if (lacksAnswer(this.#latest, this.#request, this.#existing))
        await this.#fail(undefined, this.#posted);
      else await this.#end(this.#shown('success'));
    } catch (error) {
      await this.#fail();
      throw error;
    }
  }

  #beginAfter({ messages, serverConversationId, title }: Conversation): void {
    this.#existing = this.#request.replacesLastTurn
      ? messages.slice(0, findLastTurn(messages))
      : messages;
    this.#posted = this.#existing;
    this.#hadServerId = Boolean(serverConversationId);
    this.#title = title;
  }

  async #post(): Promise<void> {
    this.#posted = withPendingTurn(this.#existing, this.#pending);
    await this.#apply(this.#posted, { shouldSave: true });
  }

  /** The assistant takes the history that it gets for the whole: it must have what other devices have said. */
  async #lookElsewhere(before: Conversation): Promise<Conversation> {
    if (!this.#hadServerId || this.#excludesHistory || this.#request.skipPersistence) return before;
    const conversation = await this.#sync.lookElsewhere(before);
    if (isDeepStrictEqual(conversation.messages, before.messages)) {
      this.#hadServerId = Boolean(conversation.serverConversationId);
      return conversation;
    }
    this.#beginAfter(conversation);
    await this.#post();
    return conversation;
  }

  /** Whether the cloud's copy has all that was said before. */
  async #mayExcludeHistory(): Promise<boolean> {
    const { skipPersistence, replacesLastTurn } = this.#request;
    return (
      !skipPersistence &&
      // The cloud still has what was replaced.
      !replacesLastTurn &&
      this.#hadServerId &&
      !this.#existing.some(isFromHere) &&
      !this.#sync.hasStoppedAnswer &&
      (await this.#around.canExcludeHistory())
    );
  }

  /** Resolves when the answer has ended, with its error if it has failed. */
  #follow(answers: Observable<TurnAnswer>): Promise<ConversationStreamError | undefined> {
    const { signal } = this.#stop;
    return new Promise<ConversationStreamError | undefined>((resolve, reject) => {
      if (signal.aborted) return resolve(undefined);
      let failure: ConversationStreamError | undefined;
      const accept = (answer: TurnAnswer) => {
        this.#around.record(answer);
        if ('error' in answer) failure = answer;
        else if (answer.isSilent) this.#sync.noteSilence().catch(reject);
        // An answer without messages doesn't have even the question yet.
        else if (answer.messages.length > 0) {
          this.#latest = answer;
          const { serverConversationId: serverId } = answer;
          if (!this.#request.skipPersistence) void this.#around.openAnswers.hear(serverId);
          const delay = Math.max(0, this.#nextShow - performance.now());
          this.#showTimer ??= setTimeout(() => this.#showLatest().catch(reject), delay);
        }
      };
      answers.pipe(takeUntil(fromEvent(signal, 'abort'))).subscribe({
        next: accept,
        error: reject,
        complete: () => resolve(failure),
      });
    }).finally(() => clearTimeout(this.#showTimer));
  }

  async #showLatest(): Promise<void> {
    this.#showTimer = undefined;
    const startedAt = performance.now();
    // The first one brings the id under which the cloud keeps the conversation.
    const isFirst = !this.#hasShown;
    const shouldSave = isFirst || startedAt - this.#lastSave >= saveIntervalMs;
    this.#hasShown = true;
    const messages = withProgress(this.#shown('streaming'), this.#existing, this.progress);
    await this.#apply(messages, { shouldSave, isStreaming: true });
    // Who begins another chat meanwhile finds this one again.
    if (isFirst && !this.#hadServerId) this.#noteInHistory();
    const now = performance.now();
    this.#nextShow = now + Math.max(frameMs, restFactor * (now - startedAt));
  }

  /** The conversation as the latest snapshot has it. */
  #shown(status: 'streaming' | 'success'): ConversationMessage[] {
    if (!this.#latest) return this.#posted;
    this.#restoreSources ??= createSourceRestorer(this.#posted);
    const restore = this.#restoreSources;
    const known = new Map(this.#existing.map((message) => [message.id, message]));
    const streamed = this.#latest.messages.map((message, index) => {
      // Only the end can tell whether the cloud has changed anything before the question.
      const former = status === 'streaming' && message.id ? known.get(message.id) : undefined;
      return former ?? restore(messageFromProto(message, status), index);
    });
    const isWithoutHistory = this.#excludesHistory && !streamed.some(({ id }) => known.has(id));
    const merged = mergeStreamedMessages(
      this.#existing,
      isWithoutHistory ? [...this.#existing, ...streamed] : streamed,
      {
        preserveForkHistory: this.#request.preserveForkHistory,
        hadServerConversationId: this.#hadServerId,
      },
    );
    return hideSecretAnswers([...merged]);
  }

  /** What the assistant has said before it failed stays above the error. */
  async #fail(error?: ConversationStreamError, said = this.#shown('streaming')): Promise<void> {
    const text = failureText(error?.errorCategory, Boolean(this.#latest || error?.emissionCount));
    await this.#finish([...settleMessages(said), createErrorMessage(text)]);
  }

  /** Nothing more is to come of the answer. */
  async #end(messages: ConversationMessage[]): Promise<void> {
    await this.#finish(messages);
    this.#sync.hasStoppedAnswer = this.#stop.signal.aborted;
    if (this.#latest) await this.#around.openAnswers.end(this.#latest.serverConversationId);
  }

  async #finish(messages: ConversationMessage[]): Promise<void> {
    const shown = withProgress(messages, this.#existing, this.progress);
    await this.#apply(shown, { shouldSave: true });
  }

  async #apply(
    messages: ConversationMessage[],
    { shouldSave, isStreaming = false }: { shouldSave: boolean; isStreaming?: boolean },
  ): Promise<void> {
    if (this.#isDiscarded) return;
    const { skipPersistence, clientContext, stackId } = this.#request;
    if (shouldSave) this.#lastSave = performance.now();
    const response = this.#latest && toTurnResponse(this.#latest, this.#title);
    this.#title = this.#latest?.title ?? this.#title;
    if (response?.markdownDraft !== undefined) await this.#leaveHandEdits(response);
    await this.#sync.updateMessages(messages, {
      response,
      clientContext,
      stackId,
      skipPersistenceToStorage: skipPersistence || !shouldSave,
    });
    const now = performance.now();
    if (!response || (isStreaming && now < this.#nextBroadcast)) return;
    this.#nextBroadcast = now + broadcastIntervalMs;
    const { title: _, ...metadata } = response;
    this.#around.broadcaster.broadcastUpdate(this.#sync.id, messages, metadata, isStreaming);
  }

  /** The assistant sends the draft once more with what comes after it. The user may be writing in it by then. */
  async #leaveHandEdits(response: TurnResponse): Promise<void> {
    const { markdownDraft } = await this.#sync.get();
    if (this.#endedDraft !== undefined && markdownDraft !== this.#endedDraft) {
      delete response.markdownDraft;
    } else if (isAnswerWritten(response.progressUpdates ?? [])) {
      this.#endedDraft = response.markdownDraft;
    }
  }
}
