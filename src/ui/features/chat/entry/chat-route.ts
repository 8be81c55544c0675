import type { Conversation, ConversationMetadata } from '#chat-model/conversation.ts';

export const chatRoute = '/chat';

/** Where a conversation is open. It gets its lasting address with its first answer. */
export function conversationRoute(
  conversation: Partial<Pick<ConversationMetadata, 'serverConversationId'>> &
    Pick<Conversation, 'clientConversationId'>,
): string {
  const { serverConversationId, clientConversationId = '' } = conversation;
  const parameters = new URLSearchParams(
    serverConversationId ? { serverConversationId } : { conversationId: clientConversationId },
  );
  return `${chatRoute}?${parameters}`;
}
