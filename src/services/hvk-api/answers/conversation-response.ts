/*
 * Joins the building of a question to the streaming of its answer. Each subscription opens an
 * attempt that builds the request, adds the developer overrides and calls the cloud; the shared
 * delivery code turns responses into snapshots and failures into an error record.
 */
import { defer, type Observable } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import { Conversations } from '#schemas/conversation.ts';
import { createGrpcClient } from '../grpc-client.ts';
import { deliverAnswers, openAnswerStream, type RawSnapshot } from './answer-stream.ts';
import {
  buildConversationsUserRequest,
  type ConversationArguments,
} from './conversation-request.ts';
import type { ConversationSnapshot, ConversationStreamError } from './conversation-snapshot.ts';
import { collectDevOverrides } from './dev-overrides.ts';

const log = tagged('hvk-api');

/** Asks the assistant. Works in every process that runs on Node. */
export function getConversationResponse(
  ...question: ConversationArguments
): Observable<ConversationSnapshot | ConversationStreamError> {
  return deliverAnswers(
    defer(() => openConversationStream(question)),
    {
      logLine: 'getConversationResponse error',
      errorText: 'Failed to fetch conversation response. ',
    },
  );
}

function openConversationStream(question: ConversationArguments): Observable<RawSnapshot> {
  return openAnswerStream('gRPC stream', async (signal) => {
    // Built inside the attempt, so a retry gets a fresh message with the annotation and overrides
    // of that moment.
    const request = buildConversationsUserRequest(...question);
    request.devOverrides = await collectDevOverrides();
    const [, conversationId] = question;
    log.infoRemoteNoPii('gRPC stream starting', { conversationId });
    // Passing the signal on lets an unsubscribing reader end the call.
    return createGrpcClient(Conversations).getConversationResponse(request, { signal });
  });
}
