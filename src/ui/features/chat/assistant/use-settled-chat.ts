import { useMemo } from 'react';
import type { Chat } from '../chat-part.ts';

/**
 * The chat for what stands beside its messages: the same object while an answer grows, so that the words
 * of the answer are all that is drawn as they come.
 */
export function useSettledChat(chat: Chat): Chat {
  const { conversation, conversationId, messageOptions } = chat;
  const messages = conversation?.messages ?? [];
  const moment = messages.at(-1)?.status === 'streaming' ? messages.length : conversation;
  // biome-ignore lint/correctness/useExhaustiveDependencies: its functions never change
  return useMemo(() => chat, [moment, conversationId, messageOptions]);
}
