/*
 * Sends a question to an agent on the agent platform over gRPC and gives back its answers as an
 * observable. The question is put into the same conversation request that the assistant takes,
 * wrapped with the id of the agent. Opening the stream and delivering its answers, errors
 * included, is left to the shared helpers.
 */
import { create } from '@bufbuild/protobuf';
import type { Observable } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type AgentId,
  AgentRuntime,
  StreamRouteAgentRequestRequestSchema,
} from '#schemas/agent-platform.ts';
import { deliverAnswers, openAnswerStream } from '#services/hvk-api/answers/answer-stream.ts';
import { buildConversationsUserRequest } from '#services/hvk-api/answers/conversation-request.ts';
import type { ConversationArguments } from '#services/hvk-api/contract.ts';
import { createGrpcClient } from '#services/hvk-api/grpc-client.ts';
import type { TurnAnswer } from './turn.ts';

const log = tagged('service-conversation');

/** Asks an agent that runs on the platform of its own. It answers, and fails, as the assistant does. */
export function streamAgentRuntime(
  agentId: AgentId,
  ...question: ConversationArguments
): Observable<TurnAnswer> {
  const attempts = openAnswerStream('gRPC agent runtime stream', async (signal) => {
    log.infoRemoteNoPii('gRPC agent runtime stream starting', { agentId });
    const request = create(StreamRouteAgentRequestRequestSchema, {
      agentId,
      request: { case: 'conversationRequest', value: buildConversationsUserRequest(...question) },
    });
    // The signal goes along with the call, so that aborting it ends the gRPC stream too.
    return createGrpcClient(AgentRuntime).streamRouteAgentRequest(request, { signal });
  });
  // Only the wording of the log line and of the error is particular to agents.
  return deliverAnswers(attempts, {
    logLine: 'agent runtime stream error',
    errorText: 'Failed to fetch agent runtime response. ',
  });
}
