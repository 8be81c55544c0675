/*
 * Chooses the service that answers a question and passes its stream on, noting the finished answer
 * on the way if there is a sink. Nothing happens until somebody subscribes. Then the choice of the
 * stream and the search for the sink run side by side, and both must succeed before the first
 * answer can pass.
 */
import { concatMap, defer, type Observable, tap } from 'rxjs';
import { type AnswerQuestion, toConversationArguments } from '#chat-model/answer-question.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { AgentId } from '#schemas/agent-platform.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';
import type { CompletionRecord } from './contract.ts';
import { isFlagOn } from './is-flag-on.ts';
import type { TurnAnswer } from './turn.ts';

const log = tagged('service-conversation');

/** Takes the records of finished answers, as long as developers want them. */
export type CompletionSink = (record: CompletionRecord) => Promise<void>;

/** The assistant's answer, from whichever service gives it. */
export function streamAnswer(
  question: AnswerQuestion,
  findSink: () => Promise<CompletionSink | undefined>,
): Observable<TurnAnswer> {
  return defer(async () => {
    const [answers, sink] = await Promise.all([chooseStream(question), findSink()]);
    return sink ? recordCompletion(answers, question, sink) : answers;
  }).pipe(concatMap((answers) => answers));
}

async function chooseStream(question: AnswerQuestion): Promise<Observable<TurnAnswer>> {
  const parts = toConversationArguments(question);
  const isForCatchingUp = question.agentIds?.includes('catch_me_up');
  // The flag is asked for only when the question names that agent, so other questions don't wait
  // for it.
  if (isForCatchingUp && (await isFlagOn('kwy_growth_2026_06_24_catch_me_up_agent_runtime'))) {
    // Most users never need it, and it brings a client of its own into this process.
    const { streamAgentRuntime } = await import('./agent-runtime.ts');
    return streamAgentRuntime(AgentId.CATCH_ME_UP, ...parts);
  }
  return get('hvk-api').grpc.getConversationResponse(...parts);
}

function recordCompletion(
  answers: Observable<TurnAnswer>,
  question: AnswerQuestion,
  sink: CompletionSink,
): Observable<TurnAnswer> {
  let latest: ConversationSnapshot | undefined;
  const record = async () => {
    if (!latest) return;
    const { createCompletionRecord } = await import('./completion-record.ts');
    await sink(createCompletionRecord(question, latest));
  };
  // An answer that is cancelled isn't recorded: unsubscribing early, as a stopped turn does, never
  // runs `complete`.
  return answers.pipe(
    tap({
      next: (answer) => {
        // Failures come as values and the stream still completes, so an error clears the snapshot
        // before it. A snapshot, then an error, then the end: nothing is recorded.
        latest = 'error' in answer ? undefined : answer;
      },
      complete: () => {
        // Not awaited: the subscriber sees the end without waiting for the sink, and a sink that
        // fails costs a log line, not the answer.
        record().catch((error: unknown) => {
          log.errorRemoteNoPii('Failed to record an answer', error);
        });
      },
    }),
  );
}
