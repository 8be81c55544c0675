import type { ConversationMessage } from '#chat-model/conversation.ts';

/** Messages that have something to show. Others only speak to the assistant. */
export function isShownMessage({ messageType }: ConversationMessage): boolean {
  switch (messageType.case) {
    case 'userMessage': {
      const { text, attachments } = messageType.value;
      if (text.startsWith('SYSTEM_PROMPT: ')) return false;
      return text.trim() !== '' || attachments.length > 0;
    }
    case 'assistantMessage':
      return true;
    default:
      return false;
  }
}
