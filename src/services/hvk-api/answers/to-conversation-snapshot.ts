/*
 * Builds the snapshot that listeners get from one response of the conversation stream. The
 * messages come ready from the caller, while the suggestions, progress updates and draft are
 * reduced to plain records. The response itself goes along by reference, so changing it later
 * would change the snapshot too.
 */
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationStreamResponse, ProgressUpdate } from '#schemas/conversation.ts';
import type {
  AnswerMessage,
  ConversationSnapshot,
  ProgressUpdateRecord,
} from './conversation-snapshot.ts';
import { toQuerySuggestionRecord } from './query-suggestion-record.ts';

const log = tagged('hvk-api');

export function toConversationSnapshot(
  response: ConversationStreamResponse,
  messages: AnswerMessage[],
): ConversationSnapshot {
  // Empty texts and a missing draft leave their keys out altogether, rather than setting them to
  // undefined.
  const { conversationId, requestId, spanId, braintrustProjectName, title, draft } = response;
  return {
    serverConversationId: conversationId,
    messages,
    timestamp: new Date().toISOString(),
    suggestedQueries: response.suggestedQueries.flatMap(
      (suggestion) => toQuerySuggestionRecord(requestId, suggestion) ?? [],
    ),
    progressUpdates: toProgressUpdates(response.progressUpdates),
    unprocessedResponse: response,
    assistRequestId: requestId,
    spanId,
    ...(braintrustProjectName && { braintrustProjectName }),
    ...(title && { title }),
    ...(draft && {
      draft: { content: draft.content, writeAgentPayload: draft.writeAgentPayload },
    }),
  };
}

/**
 * An update without a context is reported but kept. The warning comes once per response, with the
 * first such update and the count of all updates, however many lack a context. Naming the fields
 * leaves out `$typeName` and `$unknown`, as `ProgressUpdateRecord` demands.
 */
function toProgressUpdates(updates: readonly ProgressUpdate[]): ProgressUpdateRecord[] {
  const odd = updates.find(({ context }) => !context);
  if (odd) {
    const { step, agentId } = odd;
    const details = { step, agentId, progressUpdateCount: updates.length };
    log.warnRemoteNoPii('progressUpdate.context is missing', details);
  }
  return updates.map(({ step, message, description, context, agentId, terminal }) => ({
    step,
    message,
    description,
    context,
    agentId,
    terminal,
  }));
}
