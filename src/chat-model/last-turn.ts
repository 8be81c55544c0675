import type { ConversationMessage } from './conversation.ts';

/**
 * Where the last question begins, with the results of tools that went out together with it. The number
 * of messages when nothing has been asked.
 */
export function findLastTurn(messages: readonly ConversationMessage[]): number {
  let start = messages.findLastIndex(isQuestion);
  if (start < 0) return messages.length;
  while (messages[start - 1]?.messageType.case === 'toolMessage') start -= 1;
  return start;
}

/** What has been said to the last question so far. */
export function answersToLastQuestion(
  messages: readonly ConversationMessage[],
): ConversationMessage[] {
  const question = messages.findLastIndex(isQuestion);
  return question < 0 ? [] : messages.slice(question + 1);
}

/** The messages before those answers. */
export function untilLastQuestion(messages: readonly ConversationMessage[]): ConversationMessage[] {
  return messages.slice(0, messages.findLastIndex(isQuestion) + 1);
}

export function isQuestion({ messageType }: ConversationMessage): boolean {
  return messageType.case === 'userMessage';
}
