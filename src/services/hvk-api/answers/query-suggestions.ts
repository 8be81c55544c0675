/*
 * Turns a streaming gRPC call for suggested questions into an observable of plain batches. Each
 * subscription collects the developer's overrides, builds a request and opens a call of its own,
 * and unsubscribing aborts that call. Responses without suggestions are dropped, and the others
 * become records stamped with the time of their conversion. A failure doesn't reach the subscriber
 * as an error: it is logged and becomes a last value with the key `error`, after which the stream
 * completes.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { catchError, filter, map, type Observable, of, tap } from 'rxjs';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Diagnostics } from '#schemas/answer-workflow.ts';
import {
  type ConversationClientContextSchema,
  Conversations,
  type DevRequestOverrides,
  type DocumentInfoSchema,
  QuerySuggestionsRequestSchema,
  type QuerySuggestionsStreamResponse,
} from '#schemas/conversation.ts';
import { createGrpcClient } from '../grpc-client.ts';
import { classifyGrpcError } from '../grpc-errors.ts';
import { collectDevOverrides } from './dev-overrides.ts';
import { type QuerySuggestionRecord, toQuerySuggestionRecord } from './query-suggestion-record.ts';
import { readGrpcStream } from './read-grpc-stream.ts';

const log = tagged('hvk-api');

/**
 * Matched by position in `openQuerySuggestionsStream`, whose parameter list has to keep the same
 * order. Even the ignored `debug` holds its place there, or `stackId` and all that follow would
 * shift by one.
 */
export type QuerySuggestionsArguments = [
  userQuery?: string,
  documentIds?: string[],
  experimentSetting?: string,
  /** Names the feature that asks. */
  source?: string,
  clientContext?: MessageInitShape<typeof ConversationClientContextSchema>,
  /** Has no effect: the cloud always explains its choice. */
  debug?: boolean,
  stackId?: string,
  maxSuggestions?: number,
  retriever?: string,
  kqzSearchScope?: string,
  documentInfos?: MessageInitShape<typeof DocumentInfoSchema>[],
];

export interface QuerySuggestionsBatch {
  querySuggestions: QuerySuggestionRecord[];
  /** ISO 8601. */
  timestamp: string;
  requestId?: string;
  diagnostics?: Diagnostics;
  devOverrides?: DevRequestOverrides;
}

/** The last thing that the stream gives when it fails. */
export interface QuerySuggestionsError {
  error: string;
  timestamp: string;
  /**
   * Empty, so that a reader can go through `querySuggestions` of either kind of value without
   * telling them apart first.
   */
  querySuggestions: [];
}

/** Asks for questions that the user may want to ask. */
export function genQuerySuggestions(
  ...question: QuerySuggestionsArguments
): Observable<QuerySuggestionsBatch | QuerySuggestionsError> {
  return openQuerySuggestionsStream(question).pipe(
    map(toBatch),
    catchError((failure: unknown) => {
      // Besides failures of the call, this catches what `toBatch` throws, since it stands after
      // the `map`.
      const details = classifyGrpcError(failure);
      log.errorRemoteNoPii('genQuerySuggestions within observable error', details);
      return of<QuerySuggestionsError>({
        error: `Failed to fetch query suggestions. ${failure}`,
        timestamp: new Date().toISOString(),
        querySuggestions: [],
      });
    }),
  );
}

function openQuerySuggestionsStream([
  userQuery,
  documentIds,
  experimentSetting,
  source,
  clientContext,
  _debug,
  stackId,
  maxSuggestions,
  retriever,
  kqzSearchScope,
  documentInfos,
]: QuerySuggestionsArguments): Observable<QuerySuggestionsStreamResponse> {
  // Runs once for each subscription, so overrides that were switched meanwhile count for the next
  // one. Waiting for them uses up part of the time limit for the first response, which starts with
  // the subscription.
  const open = async (signal: AbortSignal) => {
    const request = create(QuerySuggestionsRequestSchema, {
      userQuery,
      documentIds,
      experimentSetting,
      source,
      clientContext,
      debug: true,
      stackId,
      maxSuggestions,
      retriever,
      kqzSearchScope,
      documentInfos,
      devOverrides: await collectDevOverrides(),
    });
    return createGrpcClient(Conversations).genQuerySuggestions(request, { signal });
  };
  // The time limits are inside `readGrpcStream`, ahead of the filter. An empty response therefore
  // still counts as a sign of life and restarts the limit for pauses, though no batch comes of it.
  // The `tap` logs and leaves the failure as it is for the caller's `catchError`.
  return readGrpcStream(open, buildSettings.firstAnswerLimitMs).pipe(
    filter(({ querySuggestions }) => querySuggestions.length > 0),
    tap({
      error: (failure: unknown) => {
        const details = classifyGrpcError(failure);
        log.errorRemoteNoPii('createQuerySuggestionsObservable error', details);
      },
    }),
  );
}

/**
 * Suggestions without a text are left out, as `flatMap` adds nothing for an empty list: of three
 * with one lacking its text, two records remain. A batch can thus be empty although its response
 * was not.
 */
function toBatch(response: QuerySuggestionsStreamResponse): QuerySuggestionsBatch {
  const { querySuggestions, requestId, diagnostics, devOverrides } = response;
  return {
    querySuggestions: querySuggestions.flatMap(
      (suggestion) => toQuerySuggestionRecord(requestId, suggestion) ?? [],
    ),
    timestamp: new Date().toISOString(),
    ...(requestId && { requestId }),
    ...(diagnostics && { diagnostics }),
    ...(devOverrides && { devOverrides }),
  };
}
