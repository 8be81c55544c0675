import type {
  ConversationMessage,
  ProgressUpdate,
  TurnResponse,
} from '#chat-model/conversation.ts';
import { progressUpdateFromProto } from '#chat-model/message-conversion.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { isAnswerWritten } from '#chat-model/progress.ts';
import type { ConversationSnapshot, ConversationStreamError } from '#services/hvk-api/contract.ts';
import type { FailureText } from './fold-messages.ts';

/** What a snapshot of an answer says of the conversation, besides its messages. */
export function toTurnResponse(snapshot: ConversationSnapshot, formerTitle?: string): TurnResponse {
  const { serverConversationId, suggestedQueries, draft, title } = snapshot;
  return {
    serverConversationId,
    suggestedQueries,
    progressUpdates: snapshot.progressUpdates.map(progressUpdateFromProto),
    assistRequestId: snapshot.assistRequestId,
    spanId: snapshot.spanId,
    braintrustProjectName: snapshot.braintrustProjectName,
    ...(title !== formerTitle && { title }),
    ...(draft && { markdownDraft: draft.content }),
    // One that is broken off isn't in the tone that it was to have.
    ...(draft &&
      isAnswerWritten(snapshot.progressUpdates) && { writeAgentPayload: draft.writeAgentPayload }),
  };
}

/**
 * The stream has ended like any other, but nothing in it answers the question.
 *
 * @param existing the messages before the turn.
 */
export function lacksAnswer(
  { messages, draft }: ConversationSnapshot,
  { messageType, llmIgnore }: PostMessageRequest,
  existing: readonly ConversationMessage[],
): boolean {
  if (messageType === 'assistantMessage' || llmIgnore || draft?.content) return false;
  const known = new Set(existing.map(({ id }) => id));
  return !messages.some(({ id, messageType: said, _jsonContent: json }) => {
    if (known.has(id) || said.case !== 'assistantMessage') return false;
    const { text, toolCalls, flair } = said.value;
    return text.trim() !== '' || json !== undefined || toolCalls.length > 0 || flair.length > 0;
  });
}

export interface ShownProgress {
  progressUpdates: ProgressUpdate[];
  /** Milliseconds. */
  thoughtDurationMs: number;
}

/**
 * The turn's answer keeps what the page has shown of it.
 *
 * @param existing the messages before the turn.
 */
export function withProgress(
  messages: ConversationMessage[],
  existing: readonly ConversationMessage[],
  progress: ShownProgress | undefined,
): ConversationMessage[] {
  const known = new Set(existing.map(({ id }) => id));
  const index = messages.findLastIndex(
    ({ id, status, messageType }) =>
      messageType.case === 'assistantMessage' && status !== 'error' && !known.has(id),
  );
  const answer = messages[index];
  if (!progress || answer?.messageType.case !== 'assistantMessage') return messages;
  const value = { ...answer.messageType.value, ...progress };
  return messages.with(index, { ...answer, messageType: { ...answer.messageType, value } });
}

export function failureText(
  category: ConversationStreamError['errorCategory'],
  hasBegun: boolean,
): FailureText {
  if (category === 'auth') return 'compose_chat_error_session_expired';
  return hasBegun ? 'compose_chat_error_connection' : 'compose_chat_error_no_connection';
}
