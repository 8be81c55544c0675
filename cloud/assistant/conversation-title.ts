import type { ConversationMessageProto } from '#schemas/conversation.ts';
import { isInstruction } from './agent-instructions.ts';

/** The user's first question, or what it is about, as far as a title goes. */
export function titleOf(messages: readonly ConversationMessageProto[]): string {
  const [first] = messages.flatMap(({ messageType }) =>
    messageType.case === 'userMessage' && !isInstruction(messageType.value.text)
      ? messageType.value.text || messageType.value.attachments[0]?.title || []
      : [],
  );
  const [line = ''] = first?.trim().split('\n') ?? [];
  return line.length > 60 ? `${line.slice(0, 59).trimEnd()}…` : line;
}
