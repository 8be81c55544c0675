import type { ConversationMessage, ToolCall, ToolMessage } from './conversation.ts';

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

/** The agent that has asked for them. */
export function findCallingAgent(messages: readonly ConversationMessage[]): string | undefined {
  const last = messages.findLast(({ messageType }) => messageType.case === 'assistantMessage');
  if (last?.messageType.case !== 'assistantMessage') return undefined;
  return last.messageType.value.agentId || undefined;
}

export function replyToToolCall({ id, function: call }: ToolCall, text: string): ToolMessage {
  return { toolCallId: id, name: call.name, content: text, text, arguments: call.arguments };
}

/** Goes along with what the user writes instead of agreeing. To a question, that is the answer. */
export function cancelToolCall(toolCall: ToolCall): ToolMessage {
  const { name } = toolCall.function;
  return replyToToolCall(
    toolCall,
    name === 'ask_clarification'
      ? 'The user answers in the next message.'
      : `Cancelled by the user: ${name}`,
  );
}
