/*
 * Runs one turn of building over gRPC and emits the chat after each step. `buildApp` turns
 * responses into lists of events, and `buildAppStream` folds these into a `BuildAppAccumulator`.
 * If the stream breaks, `followBuild` takes over from the messages heard so far; if that fails
 * too, the chat shows the error before the observable fails.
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
  tap,
  throwError,
} from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { AgenticApps, type BuildAppResponse } from '#schemas/agentic-apps.ts';
import { readGrpcStream } from '#services/hvk-api/answers/read-grpc-stream.ts';
import { createGrpcClient } from '#services/hvk-api/grpc-client.ts';
import { followBuild } from './after-broken-line.ts';
import { BuildAppAccumulator } from './build-app-accumulator.ts';
import { toBuildAppRequest } from './build-app-request.ts';
import type { AgenticAppEvent, BuildChatTurn, BuildSnapshot, BuildTurn } from './contract.ts';
import { toAgenticAppEvent } from './to-agentic-app-event.ts';

const log = tagged('service-agentic-apps');

/** One turn of building, folded into the chat that pages draw. */
export function buildAppStream({
  priorMessages,
  displayInput,
  ...turn
}: BuildChatTurn): Observable<BuildSnapshot> {
  // Deferred so that each subscription gets its own accumulator and sends its own request.
  return defer(() => {
    const chat = new BuildAppAccumulator(priorMessages);
    const documents = turn.attachmentsToAdd?.map(({ document }) => document) ?? [];
    // `??` lets an empty `displayInput` through: the text is then "", yet a hidden user message
    // carrying `turn.input` as `rephrased` is kept and a reply begins. Without `displayInput` the
    // input itself is shown and no option is forced.
    const begun = chat.addUserMessage(displayInput ?? turn.input, documents, {
      forceAssistantTurn: displayInput !== undefined,
      includeHiddenUserMessage: displayInput === '',
      ...(displayInput !== undefined && { rephrased: turn.input }),
    });
    const answers = buildApp(turn).pipe(
      map((events) => chat.processEvents(events)),
      catchError((thrown: unknown) => {
        const { appId } = turn;
        // Read at the moment of failure, so it includes all text folded in before the break.
        const heard = chat.getSnapshot().messages;
        return readGrpcStream(
          async (signal) => followBuild({ appId, heard }, thrown, signal),
          buildSettings.answerPauseLimitMs,
        ).pipe(
          map(({ messages, isBuilding }) => {
            // The messages and the streaming state come from the followed build, while the app id,
            // versions and hints stay as the accumulator last had them.
            return { ...chat.getSnapshot(), messages, isStreaming: isBuilding };
          }),
        );
      }),
      catchError((thrown: unknown) => {
        log.errorLocal('BuildApp stream error', thrown);
        const message = ensureErrorObject(thrown).message || 'An error occurred';
        const failed = chat.processEvents([{ type: 'error', message, retryable: false }]);
        // The order lets subscribers draw the failed chat first, since nothing can be emitted
        // after an error.
        return concat(
          of(failed),
          throwError(() => thrown),
        );
      }),
    );
    // `concat` subscribes to `answers` after `begun` has gone out, so the user's message appears
    // before the request is made.
    return concat(of(begun), answers);
  });
}

/** What the cloud says of one turn. */
export function buildApp(turn: BuildTurn): Observable<AgenticAppEvent[]> {
  return defer(() => {
    log.infoLocal('BuildApp gRPC stream starting', { appId: turn.appId });
    const request = toBuildAppRequest(turn);
    return readGrpcStream(
      // Without the signal: a turn that its page has left is still heard to its end, as the cloud might
      // otherwise leave the agent half built.
      async () => createGrpcClient(AgenticApps).buildApp(request),
      buildSettings.answerPauseLimitMs,
    );
  }).pipe(
    mergeMap((response) => {
      const events = eventsOf(response);
      // Responses without a usable event are dropped, so subscribers get no empty lists.
      return events.length > 0 ? of(events) : EMPTY;
    }),
    tap({ complete: () => log.infoLocal('BuildApp gRPC stream completed') }),
    catchError((thrown: unknown) => {
      log.errorLocal('BuildApp gRPC stream error', ensureErrorObject(thrown));
      // Passes on the original value, not the wrapped one that was logged, so `followBuild` can
      // judge what was thrown.
      return throwError(() => thrown);
    }),
  );
}

function eventsOf({ events, output }: BuildAppResponse): AgenticAppEvent[] {
  // Events that `toAgenticAppEvent` gives nothing for disappear here. `output` counts only when
  // none is left: with "Ready" and no known event, the result is one `conversation_response`; with
  // a known event, "Ready" is ignored.
  const known = events.flatMap((event) => toAgenticAppEvent(event) ?? []);
  if (known.length > 0 || !output) return known;
  return [{ type: 'conversation_response', text: output }];
}
