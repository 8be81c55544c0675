/*
 * Keeps a session's events flowing over a gRPC stream that is reopened whenever it ends or fails.
 * The revision of the last event passed on is the shared place from which both the stream and the
 * catch-up continue. After an error, the next round first reads what was missed by an ordinary
 * request, then opens the stream. Errors never reach the listener; enough of them in a row become
 * a signal that the connection is lost.
 */
import {
  catchError,
  concat,
  defer,
  EMPTY,
  map,
  mergeMap,
  type Observable,
  of,
  repeat,
  timer,
} from 'rxjs';
import type { CodingSessionEvent, CodingSessionEventType } from '#api/records/cowork.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import {
  CodingAgent,
  type VersionedSessionEvent,
  VersionedSessionEventSchema,
} from '#schemas/coding-agent.ts';
import { toTaggedJson } from '#schemas/tagged-json.ts';
import { readGrpcStream } from '#services/hvk-api/answers/read-grpc-stream.ts';
import { createGrpcClient } from '#services/hvk-api/grpc-client.ts';
import { type FeedSignal, failuresUntilLost } from './feed-signal.ts';
import { drainEvents } from './session-history.ts';

const log = tagged('cowork-agent');

const smallestDelayMs = 500;
const largestDelayMs = 15_000;

/**
 * The events of a session as the cloud sends them. A connection that ends, or is silent for long, is opened
 * again from where it was, for as long as anybody listens.
 */
export function streamEvents(sessionId: string, after: string | undefined): Observable<FeedSignal> {
  // Each subscriber gets its own revision, backoff and count of failures.
  return defer(() => {
    const backoff = new Backoff(smallestDelayMs, largestDelayMs);
    let revision = after ?? '';
    let failures = 0;
    let openedAt: number | undefined;
    let isInDoubt = false;

    const pass = (event: CodingSessionEvent): FeedSignal => {
      revision = event.revision ?? revision;
      return { type: 'event', event };
    };
    /** A stream with nothing to tell is silent, also about being there. An answer tells. */
    const catchUp = defer(async () => {
      const events = await drainEvents(sessionId, undefined, revision);
      isInDoubt = false;
      failures = 0;
      return [connected, ...events.map(pass)];
    });
    // Deferred so that the revision is read after the catch-up has moved it. Otherwise the stream
    // would repeat those events.
    const stream = defer(() => {
      log.infoRemoteNoPii('Opening event stream');
      openedAt = performance.now();
      return openStream(sessionId, revision);
    }).pipe(
      map(({ event }) => {
        backoff.reset();
        failures = 0;
        return event ? [connected, pass(toEventRecord(event))] : [connected];
      }),
    );
    const recover = (error: unknown) => {
      const openMs = openedAt === undefined ? 0 : performance.now() - openedAt;
      // Forgotten, so that a catch-up that fails next counts as open for 0 ms, and thus as a
      // failure.
      openedAt = undefined;
      isInDoubt = true;
      // Nothing has happened in the session, or the connection is dead without saying so.
      if (openMs >= buildSettings.coworkSilenceLimitMs) {
        // With a limit of 300 ms, a stream that fails after 310 comes here and isn't counted; one
        // that fails after 50 is.
        backoff.reset();
        return EMPTY;
      }
      log.errorRemoteNoPii('Event stream error', error);
      failures += 1;
      return failures < failuresUntilLost ? EMPTY : of([lost]);
    };
    return defer(() => concat(isInDoubt ? catchUp : EMPTY, stream)).pipe(
      catchError(recover),
      repeat({
        // Runs after a normal end too, since `recover` turns errors into completion. The delay is
        // read before it is raised.
        delay: () => {
          const delayMs = backoff.millis;
          backoff.stepUp();
          return timer(delayMs);
        },
      }),
      mergeMap((signals) => signals),
    );
  });
}

function openStream(sessionId: string, revision: string) {
  const limitMs = buildSettings.coworkSilenceLimitMs;
  const open = async (signal: AbortSignal) =>
    createGrpcClient(CodingAgent).getSessionEventsStream({ sessionId, revision }, { signal });
  return readGrpcStream(open, limitMs, limitMs);
}

const connected: FeedSignal = { type: 'connection', isLost: false };
const lost: FeedSignal = { type: 'connection', isLost: true };

/** The event in the form in which the routes give it. */
function toEventRecord(message: VersionedSessionEvent): CodingSessionEvent {
  // An empty revision is left out below: `pass` would take it over and lose its place.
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
  // Any tagged object will do, also with an unfamiliar tag. A bare number fails, and the event
  // becomes "unknown_event_type".
  return typeof value === 'object' && value !== null && '.tag' in value;
}

function isRawMessage(value: unknown): value is Tagged<'raw_codex_json'> {
  return isEventType(value) && String(value['.tag']) === 'raw_codex_json';
}
