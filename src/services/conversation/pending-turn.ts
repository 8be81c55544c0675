import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { PendingTurn } from '#chat-model/pending-messages.ts';
import { hideSecretAnswers } from '#chat-model/secret-answers.ts';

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
