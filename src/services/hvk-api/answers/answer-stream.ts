import { create } from '@bufbuild/protobuf';
import { Code } from '@connectrpc/connect';
import {
  asyncScheduler,
  catchError,
  concat,
  defer,
  EMPTY,
  map,
  Observable,
  of,
  retry,
  tap,
  throttleTime,
  throwError,
  timer,
} from 'rxjs';
import { expandJsonAssistantMessages } from '#chat-model/expand-json-messages.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type ConversationStreamResponse,
  ConversationStreamResponseSchema,
} from '#schemas/conversation.ts';
import { classifyGrpcError } from '../grpc-errors.ts';
import type {
  AnswerMessage,
  ConversationSnapshot,
  ConversationStreamError,
} from './conversation-snapshot.ts';
import { readGrpcStream } from './read-grpc-stream.ts';
import { toConversationSnapshot } from './to-conversation-snapshot.ts';

const log = tagged('hvk-api');
/** Milliseconds. Answers grow by a few letters at a time, each time sent whole. */
const snapshotIntervalMs = 10;

/** A response, and its messages as readers get them. */
export interface RawSnapshot {
  response: ConversationStreamResponse;
  messages: AnswerMessage[];
}

/**
 * One attempt to get an answer, from whichever service streams it. Each subscription is a new one.
 * Its failure carries as `streamEmissionCount` how many responses had come before.
 *
 * @param name in the log: "gRPC stream".
 */
export function openAnswerStream(
  name: string,
  open: (signal: AbortSignal) => Promise<AsyncIterable<ConversationStreamResponse>>,
): Observable<RawSnapshot> {
  return defer(() => {
    let emissionCount = 0;
    let lastMessageCount = 0;
    return readGrpcStream(open, buildSettings.answerPauseLimitMs).pipe(
      map((response) => {
        emissionCount += 1;
        lastMessageCount = response.messages.length;
        const counts = { emissionCount, messageCount: lastMessageCount };
        log.infoRemoteNoPii(`${name} emission`, counts);
        return { response, messages: expandJsonAssistantMessages(response.messages) };
      }),
      tap({
        complete: () => log.infoRemoteNoPii(`${name} completed normally`, { emissionCount }),
      }),
      catchError((thrown: unknown) => {
        const error = ensureErrorObject(thrown);
        Object.assign(error, { streamEmissionCount: emissionCount });
        log.errorLocal(`${name} error`, error, { emissionCount, lastMessageCount });
        return throwError(() => error);
      }),
      thinOut,
    );
  });
}

/**
 * The answers of such attempts for the rest of the application. Never fails: it asks once more when
 * the cloud couldn't take the question, and otherwise ends with one error record. When nothing comes
 * for long, a snapshot says so.
 *
 * @param logLine for a failure: "getConversationResponse error".
 * @param errorText stands before the failure in the error record.
 */
export function deliverAnswers(
  attempts: Observable<RawSnapshot>,
  { logLine, errorText }: { logLine: string; errorText: string },
): Observable<ConversationSnapshot | ConversationStreamError> {
  return attempts.pipe(
    map(({ response, messages }) => toConversationSnapshot(response, messages)),
    retry({ count: 1, delay: delayBeforeRetry }),
    tellOfSilence,
    catchError((failure: unknown) => {
      const { category, emissionCount, requestId, ...code } = describeFailure(failure);
      const hasRequestId = requestId !== undefined;
      const details = { ...code, errorCategory: category, emissionCount, hasRequestId };
      log.errorLocal(logLine, failure, details);
      log.errorRemoteNoPii(logLine, details);
      return of<ConversationStreamError>({
        error: `${errorText}${failure}`,
        timestamp: new Date().toISOString(),
        ...(hasRequestId && { requestId }),
        ...(category && { ...code, errorCategory: category }),
        ...(emissionCount !== undefined && { emissionCount }),
      });
    }),
  );
}

function delayBeforeRetry(failure: unknown): Observable<unknown> {
  const { category, grpcCode, grpcCodeName, emissionCount } = describeFailure(failure);
  // After a response the user has seen part of the answer, and the cloud may have stored it. It may also
  // have taken a question that it was slow to answer: asked again, that would be stored twice.
  const mayBeStored = emissionCount !== 0 || grpcCode === Code.DeadlineExceeded;
  if (category !== 'transient' || mayBeStored) return throwError(() => failure);
  log.warnRemoteNoPii('Retrying transient stream error', { grpcCodeName, emissionCount });
  return timer(buildSettings.answerRetryDelayMs);
}

/** Repeats the latest snapshot, marked, once in each long silence. */
function tellOfSilence(
  snapshots: Observable<ConversationSnapshot>,
): Observable<ConversationSnapshot> {
  return new Observable((subscriber) => {
    let latest = toConversationSnapshot(create(ConversationStreamResponseSchema), []);
    let timer: ReturnType<typeof setTimeout> | undefined;
    const listen = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        log.warnRemoteNoPii('The assistant has been silent for long');
        subscriber.next({ ...latest, timestamp: new Date().toISOString(), isSilent: true });
      }, buildSettings.answerSilenceNoticeMs);
    };
    listen();
    subscriber.add(() => clearTimeout(timer));
    subscriber.add(
      snapshots.subscribe({
        next(snapshot) {
          latest = snapshot;
          listen();
          subscriber.next(snapshot);
        },
        error: (error: unknown) => subscriber.error(error),
        complete: () => subscriber.complete(),
      }),
    );
  });
}

/** At most one in each interval, the last one always, also when a failure follows it at once. */
function thinOut<Value>(values: Observable<Value>): Observable<Value> {
  return defer(() => {
    let end: Observable<never> = EMPTY;
    const untilEnd = values.pipe(
      catchError((error: unknown) => {
        end = throwError(() => error);
        return EMPTY;
      }),
      throttleTime(snapshotIntervalMs, asyncScheduler, { leading: true, trailing: true }),
    );
    return concat(
      untilEnd,
      defer(() => end),
    );
  });
}

/** What is known of a failure, wherever in the stream it happened. */
function describeFailure(failure: unknown) {
  const { streamEmissionCount: count, havlundRequestId: id } = isRecord(failure) ? failure : {};
  return {
    ...classifyGrpcError(failure),
    emissionCount: typeof count === 'number' ? count : undefined,
    requestId: typeof id === 'string' ? id : undefined,
  };
}
