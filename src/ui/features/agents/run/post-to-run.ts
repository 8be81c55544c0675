import { getDefaultStore } from 'jotai';
import { asyncScheduler, fromEvent, type Observable, takeUntil, tap, throttleTime } from 'rxjs';
import {
  type AgentRunReference,
  createAgentRunContext,
  readAgentRun,
} from '#chat-model/agent-run-context.ts';
import type { Conversation, TurnResponse } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { RunSnapshot } from '#services/agentic-apps/contract.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { invalidateAgenticAppQueries } from '../model/agent-queries.ts';
import { invalidateAgentRuns } from '../model/agent-runs.ts';
import {
  askRun,
  failRun,
  growRun,
  type RunState,
  runInputOf,
  settleRun,
} from '../model/run-state.ts';
import { intendedRunAtom } from './run-of-chat.ts';

const log = tagged('agent-runs');

/** Milliseconds between two states of an answer: each takes the whole conversation along. */
const showPaceMs = 60;

/** Chats whose answers this window has brought. What comes of them is known here first. */
const answeredHere = new Set<string>();

export function isAnsweredHere(conversationId: string): boolean {
  return answeredHere.has(conversationId);
}

/**
 * Puts a question to the agent whose run the chat holds, and brings the answer into the chat. It goes on
 * when the page leaves. For `overridePostUserMessage`.
 */
export async function postToRun(request: PostMessageRequest, stop: AbortSignal): Promise<void> {
  const { conversationId, attachments = [] } = request;
  const input = runInputOf(request);
  const conversation = await getp('conversation').getConversation(conversationId);
  const run =
    readAgentRun(conversation.clientContext) ??
    getDefaultStore().get(intendedRunAtom(conversationId));
  if (!run) throw new Error('The chat holds no run of an agent');
  answeredHere.add(conversationId);

  const stopped = new AbortController();
  // As long as this is listened to, the answer counts as one that is under way.
  const turn = get('conversation')
    .bringAnswer(conversationId)
    .subscribe({ complete: () => stopped.abort(), error: () => {} });
  try {
    const answer = new RunAnswer(conversationId, conversation, run);
    await answer.ask(input, attachments);
    const stream = get('agentic-apps').runApp({ ...run, input, attachments });
    await answer.follow(stream, AbortSignal.any([stop, stopped.signal]));
  } finally {
    turn.unsubscribe();
    void invalidateAgentRuns(queryClient, run.appId);
    // Its owner may have changed it, taken it back or given it again.
    void invalidateAgenticAppQueries(queryClient, [run.appId]);
  }
}

/** A growing answer, and the chat that shows it. */
class RunAnswer {
  readonly #conversationId: string;
  readonly #run: AgentRunReference;
  readonly #before: RunState;
  #state: RunState;
  #response: TurnResponse;

  constructor(conversationId: string, conversation: Conversation, run: AgentRunReference) {
    this.#conversationId = conversationId;
    this.#run = run;
    this.#before = {
      runId: run.runId,
      // What has failed is only known here: the agent doesn't remember it.
      messages: conversation.messages.filter((message) => !isFromHere(message)),
      isRunning: false,
      progressUpdates: [],
    };
    this.#state = this.#before;
    const { serverConversationId, braintrustProjectName } = conversation;
    this.#response = { serverConversationId, braintrustProjectName, suggestedQueries: [] };
  }

  ask(...question: [input: string, attachments: NonNullable<PostMessageRequest['attachments']>]) {
    return this.#show(askRun(this.#before, ...question));
  }

  /** Resolves when the chat has the last words of the answer. */
  follow(stream: Observable<RunSnapshot>, stop: AbortSignal): Promise<void> {
    return new Promise((resolve) => {
      // At once: the service looks for what is unfinished in the chat as soon as the turn has ended.
      const end = (state: RunState) => resolve(this.#show(state));
      if (stop.aborted) return end(settleRun(this.#state));
      stream
        .pipe(
          tap((snapshot) => this.#take(snapshot)),
          throttleTime(showPaceMs, asyncScheduler, { leading: true, trailing: true }),
          takeUntil(fromEvent(stop, 'abort')),
        )
        .subscribe({
          next: () => void this.#show().catch(() => {}),
          error: (error: unknown) => {
            log.errorLocal('RunApp stream error', error);
            end(failRun(this.#state));
          },
          complete: () => end(settleRun(this.#state)),
        });
    });
  }

  #take(snapshot: RunSnapshot): void {
    // The lists have a run more.
    if (!this.#state.runId) void invalidateAgentRuns(queryClient, this.#run.appId);
    this.#state = growRun(this.#state, this.#before, snapshot);
    const { conversationId, requestId, spanId, braintrustProjectName } = snapshot;
    this.#response = {
      ...this.#response,
      ...(conversationId && { serverConversationId: conversationId }),
      assistRequestId: requestId,
      spanId,
      braintrustProjectName,
    };
  }

  #show(state = this.#state): Promise<void> {
    this.#state = state;
    const { messages, progressUpdates, runId = '' } = state;
    return getp('conversation').replaceAllMessages(this.#conversationId, [...messages], {
      ...this.#response,
      progressUpdates: [...progressUpdates],
      clientContext: createAgentRunContext({ ...this.#run, runId }),
    });
  }
}
