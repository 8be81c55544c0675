import type { ConversationMessage, UserMessage } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { messageToProto } from '#chat-model/message-conversion.ts';
import type { PendingTurn } from '#chat-model/pending-messages.ts';
import { hideSecretAnswers } from '#chat-model/secret-answers.ts';
import type { ConversationMessageProto } from '#schemas/conversation.ts';

export function messagesOf({ pendingToolMessages, pendingMessage }: PendingTurn) {
  return pendingMessage ? [...pendingToolMessages, pendingMessage] : pendingToolMessages;
}

/** The messages with the posted ones behind them, as they may be kept and shown. */
export function withPendingTurn(
  existing: readonly ConversationMessage[],
  pending: PendingTurn,
): ConversationMessage[] {
  return hideSecretAnswers([...existing, ...messagesOf(pending)]);
}

export interface TurnRequestParts {
  historyMessages: ConversationMessageProto[];
  messageText: string;
  rephrased: string;
  llmIgnoreUserMessage: boolean;
  stackIdScope?: string | undefined;
  flairAction?: UserMessage['flairAction'];
}

/** What a question says of the conversation before it. Our own error messages are none of it. */
export function buildTurnRequestParts(
  existing: readonly ConversationMessage[],
  { pendingMessage, pendingToolMessages }: PendingTurn,
): TurnRequestParts {
  const known = existing.filter(({ status }) => status !== 'error');
  const historyMessages = [...known, ...pendingToolMessages].map((message) =>
    // The cloud gives ids of its own to what it hasn't seen yet.
    messageToProto(isFromHere(message) ? { ...message, id: '' } : message),
  );
  const posted = pendingMessage?.messageType;
  if (posted?.case === 'userMessage') {
    const { text, rephrased = '', llmIgnore = false, stackIdScope, flairAction } = posted.value;
    return {
      historyMessages,
      messageText: text,
      rephrased,
      llmIgnoreUserMessage: llmIgnore,
      stackIdScope,
      flairAction,
    };
  }
  const messageText = posted?.value?.text ?? '';
  return { historyMessages, messageText, rephrased: '', llmIgnoreUserMessage: !posted };
}
