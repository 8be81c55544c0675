import { useEffect, useState } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import { answerTo } from './answer-conversations.ts';

/** Undefined until the conversation is there, null when there is none. */
export function useAnswerConversationId(query: string): string | undefined | null {
  const [found, setFound] = useState<{ query: string; id: string | null }>();
  useEffect(() => {
    let isCurrent = true;
    const settle = (id: string | null) => isCurrent && setFound({ query, id });
    answerTo(query).then(settle, () => settle(null));
    return () => {
      isCurrent = false;
    };
  }, [query]);
  return found?.query === query ? found.id : undefined;
}

export type AnswerLoadingState = 'initiating' | 'streaming' | 'done' | 'error';

/** How far the answer is, by its messages. */
export function loadingStateOf(messages: readonly ConversationMessage[]): AnswerLoadingState {
  if (messages.some(({ status }) => status === 'error')) return 'error';
  const answer = messages.find(({ messageType }) => messageType.case === 'assistantMessage');
  if (!answer || answer.status === 'pending') return 'initiating';
  return answer.status === 'streaming' ? 'streaming' : 'done';
}

/** The assistant has ended without a word. */
export function isEmptyAnswer(messages: readonly ConversationMessage[]): boolean {
  return messages.every(({ messageType, jsonContent }) => {
    if (messageType.case !== 'assistantMessage') return messageType.case === 'userMessage';
    const { text, flair = [], toolCalls = [] } = messageType.value;
    return !text.trim() && !jsonContent && flair.length + toolCalls.length === 0;
  });
}

/**
 * The query and what was answered. A query that was asked again after a failure stands there twice, and
 * what was asked after the answer belongs to the chat.
 */
export function answerMessagesOf(
  conversation: Conversation | undefined,
): readonly ConversationMessage[] {
  const { messages = [] } = conversation ?? {};
  const answerAt = messages.findIndex((message) => !isQuestion(message));
  const end = messages.findIndex((message, index) => index > answerAt && isQuestion(message));
  if (answerAt < 0) return messages;
  return messages.slice(Math.max(answerAt - 1, 0), end < 0 ? undefined : end);
}
