/*
 * Runs an app over a gRPC stream and gives each conversation response as a snapshot. Requests go
 * from the contract's words to protobuf enums, and responses come back through toSnapshot. While
 * the stream runs, the latest run id and snapshot are remembered; if it breaks, followRun takes
 * over from that snapshot in the same observable.
 */
import { create } from '@bufbuild/protobuf';
import { catchError, defer, EMPTY, mergeMap, type Observable, of, tap } from 'rxjs';
import { expandJsonAssistantMessages } from '#chat-model/expand-json-messages.ts';
import { progressUpdateFromProto } from '#chat-model/message-conversion.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  AgenticAppExecutionAdapter,
  AgenticAppRunType,
  AgenticApps,
  RunAppRequestSchema,
  type RunAppResponse,
} from '#schemas/agentic-apps.ts';
import { readGrpcStream } from '#services/hvk-api/answers/read-grpc-stream.ts';
import { sourceToDocumentInfo } from '#services/hvk-api/answers/source-to-document-info.ts';
import { createGrpcClient } from '#services/hvk-api/grpc-client.ts';
import { followRun } from './after-broken-line.ts';
import type { RunRequest, RunSnapshot } from './contract.ts';

const log = tagged('service-agentic-apps');

const runTypes = {
  on_demand: AgenticAppRunType.ON_DEMAND,
  preview: AgenticAppRunType.PREVIEW,
  recurring: AgenticAppRunType.RECURRING,
};

const adapters = {
  conversations: AgenticAppExecutionAdapter.CONVERSATIONS,
  cowork: AgenticAppExecutionAdapter.COWORK,
};

/** The request ends when nobody listens any more; the cloud carries the run out all the same. */
export function runApp(run: RunRequest): Observable<RunSnapshot> {
  // Each subscriber gets a request of its own, with its own run id and last snapshot.
  return defer(() => {
    log.infoLocal('RunApp gRPC stream starting', { appId: run.appId });
    let runId = run.runId ?? '';
    let last: RunSnapshot | undefined;
    return readGrpcStream(async (signal) => {
      return createGrpcClient(AgenticApps).runApp(toRequest(run), { signal });
    }, buildSettings.answerPauseLimitMs).pipe(
      mergeMap((response) => {
        // An empty id in a response keeps the one known before. This happens ahead of toSnapshot,
        // so a response that yields no snapshot can still supply the id for later ones.
        runId = response.runId || runId;
        return toSnapshot(response, runId);
      }),
      tap({
        next: (snapshot) => {
          last = snapshot;
        },
        // Stands before catchError, so a run that ends by way of followRun doesn't log this.
        complete: () => log.infoLocal('RunApp gRPC stream completed'),
      }),
      catchError((thrown: unknown) => {
        const error = ensureErrorObject(thrown);
        log.errorLocal('RunApp gRPC stream error', error);
        // No snapshot may have come yet, in which case last is undefined. An error from this
        // second stream isn't caught here and reaches the subscriber.
        return readGrpcStream(
          async (signal) => followRun(last, error, signal),
          buildSettings.answerPauseLimitMs,
        );
      }),
    );
  });
}

/**
 * A run without a type counts as on demand; without an adapter, the field stays unset.
 */
function toRequest({ runType = 'on_demand', executionAdapter, ...run }: RunRequest) {
  return create(RunAppRequestSchema, {
    appId: run.appId,
    input: run.input,
    runType: runTypes[runType],
    versionId: run.versionId,
    runId: run.runId,
    executionAdapter: executionAdapter && adapters[executionAdapter],
    attachments: run.attachments?.map(sourceToDocumentInfo),
  });
}

function toSnapshot({ payload }: RunAppResponse, runId: string): Observable<RunSnapshot> {
  // Other kinds of payload give nothing, yet the stream goes on.
  if (payload.case !== 'conversationsResponse') return EMPTY;
  const { messages, conversationId, progressUpdates, requestId, spanId, braintrustProjectName } =
    payload.value;
  return of({
    runId,
    messages: expandJsonAssistantMessages(messages),
    conversationId,
    progressUpdates: progressUpdates.map(progressUpdateFromProto),
    requestId,
    spanId,
    ...(braintrustProjectName && { braintrustProjectName }),
  });
}
