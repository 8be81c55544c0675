import { catchError, defer, EMPTY, mergeMap, type Observable, of, repeat, timer } from 'rxjs';
import type { CodingSessionEvent, CodingSessionEventType } from '#api/records/cowork.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import {
  CodingAgent,
  type GetSessionEventsStreamResponse,
  type VersionedSessionEvent,
  VersionedSessionEventSchema,
} from '#schemas/coding-agent.ts';
import { toTaggedJson } from '#schemas/tagged-json.ts';
import { readGrpcStream } from '#services/hvk-api/answers/read-grpc-stream.ts';
import { createGrpcClient } from '#services/hvk-api/grpc-client.ts';
import { type FeedSignal, failuresUntilLost } from './feed-signal.ts';

const log = tagged('cowork-agent');

const smallestDelayMs = 500;
const largestDelayMs = 15_000;

/**
 * The events of a session as the cloud sends them. A connection that ends, or is silent for long, is opened
 * again from where it was, for as long as anybody listens.
 */
export function streamEvents(sessionId: string, after: string | undefined): Observable<FeedSignal> {
  return defer(() => {
    const backoff = new Backoff(smallestDelayMs, largestDelayMs);
    let revision = after ?? '';
    let failures = 0;
    let openedAt = 0;
    const read = ({ event }: GetSessionEventsStreamResponse): FeedSignal[] => {
      backoff.reset();
      failures = 0;
      // Without an event, the cloud only says that it's still there.
      if (!event) return [connected];
      revision = event.revision || revision;
      return [connected, { type: 'event', event: toEventRecord(event) }];
    };
    const attempt = defer(() => {
      void log.infoRemoteNoPii('Opening event stream');
      openedAt = performance.now();
      const limitMs = buildSettings.coworkSilenceLimitMs;
      return readGrpcStream(
        async (signal) =>
          createGrpcClient(CodingAgent).getSessionEventsStream({ sessionId, revision }, { signal }),
        limitMs,
        limitMs,
      );
    });
    return attempt.pipe(
      mergeMap(read),
      catchError((error: unknown) => {
        // Sessions in which nothing happens are silent.
        if (performance.now() - openedAt >= buildSettings.coworkSilenceLimitMs) {
          backoff.reset();
          failures = 0;
          return of(connected);
        }
        void log.errorRemoteNoPii('Event stream error', error);
        failures += 1;
        return failures < failuresUntilLost ? EMPTY : of(lost);
      }),
      repeat({
        delay: () => {
          const delayMs = backoff.millis;
          backoff.stepUp();
          return timer(delayMs);
        },
      }),
    );
  });
}

const connected: FeedSignal = { type: 'connection', isLost: false };
const lost: FeedSignal = { type: 'connection', isLost: true };

/** In the form in which the routes give events. */
export function toEventRecord(message: VersionedSessionEvent): CodingSessionEvent {
  const { event, revision = '' } = toTaggedJson(VersionedSessionEventSchema, message);
  const { event_type, message_format, ...fields } = event ?? {};
  return {
    event: {
      ...fields,
      event_type: { '.tag': isEventType(event_type) ? event_type['.tag'] : 'unknown_event_type' },
      ...(isRawMessage(message_format) && { message_format }),
    },
    ...(revision && { revision }),
  };
}

/** Numbers are those of a newer cloud. */
function isEventType(value: unknown): value is Tagged<CodingSessionEventType> {
  return typeof value === 'object' && value !== null && '.tag' in value;
}

function isRawMessage(value: unknown): value is Tagged<'raw_codex_json'> {
  return isEventType(value) && String(value['.tag']) === 'raw_codex_json';
}
