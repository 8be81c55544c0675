import type { Conversation } from '#chat-model/conversation.ts';
import type { Chat } from '../chat-part.ts';
import { useStableCallback } from '../use-stable-callback.ts';

/** Asks the last question again: the same agents with what they were told, the model chosen now. */
export function useRetryMessage(chat: Chat, conversation: Conversation | undefined): () => void {
  return useStableCallback(() => {
    const last = conversation?.messages.findLast(
      ({ messageType }) => messageType.case === 'userMessage',
    );
    if (last?.messageType.case !== 'userMessage') return;
    const { text, attachments, agentIds, agentPayload, llmIgnore } = last.messageType.value;
    void chat.submitMessage(text, {
      ...(agentIds && { agentIds }),
      attachments,
      isRetry: true,
      request: { ...(agentPayload && { agentPayload }), ...(llmIgnore && { llmIgnore }) },
    });
  });
}
