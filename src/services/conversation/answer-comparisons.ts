import { defer, filter, firstValueFrom, map, type Observable, Subject, startWith } from 'rxjs';
import type { AnswerComparison, Answerer, ComparedAnswer } from '#chat-model/compare-pane.ts';
import type { Conversation, TurnResponse } from '#chat-model/conversation.ts';
import { answersToLastQuestion, findLastTurn } from '#chat-model/last-turn.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import type { ConversationServerClient } from '#chat-model/server-client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationRegistry } from './conversation-registry.ts';
import type { ConversationTurns } from './conversation-turns.ts';

const log = tagged('service-conversation');

export interface ComparisonSurroundings {
  registry: ConversationRegistry;
  turns: ConversationTurns;
  server: Pick<ConversationServerClient, 'replaceLastTurn'>;
  noteInHistory: (serverId: string, id: string) => Promise<void>;
  /** Ends a conversation that only this process has. */
  discard: (id: string) => Promise<void>;
}

interface Side {
  request: PostMessageRequest;
  answer: ComparedAnswer;
  /** Settles when the answer has ended. Never fails. */
  end: Promise<void>;
}

interface Comparison {
  own: Side;
  other: Side;
  choice?: Promise<void>;
}

/**
 * Questions that two assistants answer. The first answers in the conversation itself, as always, so that
 * nothing is lost if the user never chooses; the other one in a copy that nobody keeps.
 */
export class AnswerComparisons {
  readonly #around: ComparisonSurroundings;
  /** Comparisons by the id of their conversation. */
  readonly #running = new Map<string, Comparison>();
  readonly #changes = new Subject<string>();

  constructor(around: ComparisonSurroundings) {
    this.#around = around;
  }

  /** Null while nothing is compared there. */
  observe(id: string): Observable<AnswerComparison | null> {
    return defer(() =>
      this.#changes.pipe(
        filter((changed) => changed === id),
        startWith(id),
        map((): AnswerComparison | null => {
          const comparison = this.#running.get(id);
          return comparison ? [comparison.own.answer, comparison.other.answer] : null;
        }),
      ),
    );
  }

  /** The conversations whose answers come together with that one's. */
  othersOf(id: string): string[] {
    const comparison = this.#running.get(id);
    return comparison ? [comparison.other.answer.conversationId] : [];
  }

  /** Resolves when both have answered. */
  async ask(request: PostMessageRequest, answerer: Answerer): Promise<void> {
    const { conversationId: id } = request;
    await this.settle(id);
    const copy = await this.#copy(id).catch((error: unknown) => {
      log.warnRemoteNoPii('Only one assistant can be asked', error);
    });
    if (!copy) return this.#around.turns.post(request, 'user message');
    const { model: _, agentIds: __, ...question } = request;
    const comparison: Comparison = {
      own: this.#ask(id, request),
      other: this.#ask(id, {
        ...question,
        ...answerer,
        conversationId: copy.id,
        skipPersistence: true,
      }),
    };
    const former = this.#running.get(id);
    this.#running.set(id, comparison);
    // From a question that was asked at the same time.
    if (former) await this.#around.discard(former.other.answer.conversationId);
    // Whoever looks at the copy finds the question in it.
    const asked = this.#around.registry
      .getConversationObservable(copy.id)
      .pipe(filter(({ messages }) => messages.length > copy.messages.length));
    await firstValueFrom(asked, { defaultValue: undefined });
    this.#changes.next(id);
    await Promise.all([comparison.own.end, comparison.other.end]);
  }

  /** Asks one of the two again, in place of what it has said. */
  async askAgain(id: string, answerId: string): Promise<void> {
    const comparison = this.#running.get(id);
    if (!comparison || comparison.choice) return;
    const side = comparison.own.answer.conversationId === answerId ? 'own' : 'other';
    const again = this.#ask(id, { ...comparison[side].request, replacesLastTurn: true });
    comparison[side] = again;
    this.#changes.next(id);
    await again.end;
  }

  /** The conversation goes on from that answer. Fails when the cloud can't keep it: nothing is chosen then. */
  async choose(id: string, answerId: string): Promise<void> {
    const comparison = this.#running.get(id);
    if (!comparison) return;
    comparison.choice ??=
      answerId === comparison.own.answer.conversationId
        ? Promise.resolve()
        : this.#takeOther(id, comparison);
    try {
      await comparison.choice;
    } catch (error) {
      delete comparison.choice;
      throw error;
    }
    await this.#end(id, comparison);
  }

  /** For a conversation that goes on without a choice: an answer is better than a failure. */
  async settle(id: string): Promise<void> {
    const comparison = this.#running.get(id);
    if (!comparison) return;
    const { registry } = this.#around;
    const [own, other] = await Promise.all(
      [comparison.own, comparison.other].map(({ answer }) =>
        registry.getConversation(answer.conversationId),
      ),
    );
    const isBetter = hasAnswer(other) && !hasAnswer(own);
    const kept = comparison[isBetter ? 'other' : 'own'].answer.conversationId;
    await this.choose(id, kept).catch((error: unknown) => {
      log.warnRemoteNoPii('The better answer could not be kept', error);
      return this.#end(id, comparison);
    });
  }

  /** Ends the comparisons of conversations that are deleted. */
  async discard(ids: Iterable<string>): Promise<void> {
    for (const id of ids) {
      const comparison = this.#running.get(id);
      if (comparison) await this.#end(id, comparison);
    }
  }

  discardAll(): Promise<void> {
    return this.discard([...this.#running.keys()]);
  }

  /** A copy without what has failed: the assistants never hear of that. */
  async #copy(id: string) {
    const { registry } = this.#around;
    const { messages, clientContext, stackId } = await registry.getConversation(id);
    const copy = await registry.createNewConversation();
    const known = messages.filter(({ status }) => status !== 'error');
    const options = { clientContext, stackId, skipPersistenceToStorage: true };
    const filled = await registry.updateConversationMessages(copy.id, known, options);
    return { id: copy.id, messages: filled.messages };
  }

  #ask(id: string, request: PostMessageRequest): Side {
    const answer: ComparedAnswer = {
      conversationId: request.conversationId,
      askedAt: Date.now(),
    };
    const side: Side = {
      request,
      answer,
      end: this.#around.turns.post(request, 'user message').then(() => {
        side.answer = { ...answer, endedAt: Date.now() };
        this.#changes.next(id);
      }),
    };
    return side;
  }

  async #takeOther(id: string, { own, other }: Comparison): Promise<void> {
    const { registry, turns, server, noteInHistory } = this.#around;
    turns.cancel(id);
    // Follow-up questions and tools come last.
    await Promise.all([own.end, other.end]);
    const [kept, taken] = await Promise.all([
      registry.getConversation(id),
      registry.getConversation(other.answer.conversationId),
    ]);
    const start = findLastTurn(kept.messages);
    const lastTurn = taken.messages.slice(findLastTurn(taken.messages));
    const isKept = !own.request.skipPersistence;
    const serverConversationId = isKept
      ? await server.replaceLastTurn({
          conversation: { ...kept, clientConversationId: kept.clientConversationId || id },
          replaced: kept.messages.slice(start),
          messages: lastTurn,
          title: taken.title,
          draft: taken.markdownDraft,
        })
      : kept.serverConversationId;
    await registry.updateConversationMessages(id, [...kept.messages.slice(0, start), ...lastTurn], {
      response: { ...responseOf(taken), serverConversationId, title: kept.title || taken.title },
      skipPersistenceToStorage: !isKept,
    });
    if (!isKept || !serverConversationId) return;
    noteInHistory(serverConversationId, id).catch((error: unknown) => {
      log.warnRemoteNoPii('The history has not heard of a choice', error);
    });
  }

  async #end(id: string, comparison: Comparison): Promise<void> {
    if (this.#running.get(id) !== comparison) return;
    this.#running.delete(id);
    this.#changes.next(id);
    await this.#around.discard(comparison.other.answer.conversationId);
  }
}

function hasAnswer(conversation: Conversation | undefined): boolean {
  const answers = answersToLastQuestion(conversation?.messages ?? []);
  return answers.length > 0 && answers.every(({ status }) => status !== 'error');
}

function responseOf(conversation: Conversation): Partial<TurnResponse> {
  const { suggestedQueries, progressUpdates, assistRequestId, spanId, braintrustProjectName } =
    conversation;
  return {
    suggestedQueries,
    progressUpdates,
    assistRequestId,
    spanId,
    braintrustProjectName,
    // The draft is the conversation's, not the one that the other answer has written.
    markdownDraft: conversation.markdownDraft ?? '',
  };
}
