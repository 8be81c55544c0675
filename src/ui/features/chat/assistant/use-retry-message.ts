import { useAtom } from 'jotai';
import { useMemo } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Chat } from '../chat-part.ts';
import { stateByConversation } from '../state-by-conversation.ts';
import { useStableCallback } from '../use-stable-callback.ts';

const log = tagged('useRetryMessage');

/** How many messages there were at each retry. */
const retriesAtom = stateByConversation<readonly number[]>([]);

/**
 * Asks the last question again: the same agents with what they were told, the model chosen now. The
 * places are those of questions that were asked so.
 */
export function useRetryMessage(chat: Chat, conversation: Conversation | undefined) {
  const [retries, setRetries] = useAtom(retriesAtom(chat.conversationId));
  const messages = conversation?.messages;
  const retry = useStableCallback(() => {
    const last = messages?.findLast(isQuestion);
    if (!messages || last?.messageType.case !== 'userMessage') {
      void log.warnRemoteNoPii('Not retry eligible - no user message found');
      return;
    }
    const { text, attachments, agentIds, agentPayload, llmIgnore } = last.messageType.value;
    const count = messages.length;
    setRetries((known) => [...known, count]);
    chat
      .submitMessage(text, {
        ...(agentIds && { agentIds }),
        attachments,
        isRetry: true,
        request: { ...(agentPayload && { agentPayload }), ...(llmIgnore && { llmIgnore }) },
      })
      .catch((error: unknown) => {
        void log.errorRemoteNoPii('Failed to retry message', error);
        setRetries((known) => known.filter((it) => it !== count));
      });
  });
  const retriedPlaces = useMemo(
    () =>
      new Set(
        retries.map((count) => {
          const place = messages?.findIndex((it, index) => index >= count && isQuestion(it)) ?? -1;
          // It is shown there before the service has it.
          return place < 0 ? count : place;
        }),
      ),
    [retries, messages],
  );
  return { retry, retriedPlaces };
}

function isQuestion({ messageType }: ConversationMessage): boolean {
  return messageType.case === 'userMessage';
}
