import type { Conversation, ConversationMetadata } from '#chat-model/conversation.ts';

export const chatRoute = '/chat';

/** Where a conversation is open. It gets its lasting address with its first answer. */
export function conversationRoute(
  conversation: Partial<Pick<ConversationMetadata, 'serverConversationId'>> &
    Pick<Conversation, 'clientConversationId'>,
): string {
  const { serverConversationId, clientConversationId = '' } = conversation;
  // The cloud may not have it yet.
  const isKnown = serverConversationId && serverConversationId !== clientConversationId;
  const parameters = new URLSearchParams(
    isKnown ? { serverConversationId } : { conversationId: clientConversationId },
  );
  return `${chatRoute}?${parameters}`;
}
