import type { ConversationMessage, ToolCall } from './conversation.ts';

/** What the assistant waits for: the calls of its last, finished message that nobody has answered. */
export function findPendingToolCalls(messages: readonly ConversationMessage[]): ToolCall[] {
  const last = messages.findLast(({ messageType }) => messageType.case === 'assistantMessage');
  if (last?.status !== 'success' || last.messageType.case !== 'assistantMessage') return [];
  const answered = new Set(
    messages.flatMap(({ messageType }) =>
      messageType.case === 'toolMessage' ? messageType.value.toolCallId : [],
    ),
  );
  return (last.messageType.value.toolCalls ?? []).filter(({ id }) => !answered.has(id));
}
