import { useEffect, useState } from 'react';
import type { Conversation } from '#chat-model/conversation.ts';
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

/** How far the answer to the query is, whatever was asked after it. */
export function loadingStateOf(conversation: Conversation | undefined): AnswerLoadingState {
  const answer = conversation?.messages.find(
    ({ messageType }) => messageType.case === 'assistantMessage',
  );
  const failure = conversation?.messages.find(({ status }) => status === 'error');
  if (failure) return 'error';
  if (!answer || answer.status === 'pending') return 'initiating';
  return answer.status === 'streaming' ? 'streaming' : 'done';
}
