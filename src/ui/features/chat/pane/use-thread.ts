import { useAtom } from 'jotai';
import { useEffect } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { type MessageOnItsWay, messageOnItsWayAtom } from '../assistant/chat-state.ts';
import { hasNewQuestion } from '../assistant/known-questions.ts';
import {
  useSeededOnboardingStreaming,
  useSimulatedStreaming,
} from '../assistant/seeded-onboarding.ts';

/** What has been said in a chat as the user is to see it now. */
export interface ChatThread {
  messages: ConversationMessage[];
  /** The question that was sent last from this window. */
  sent: MessageOnItsWay | undefined;
  /** The last message is that question, of which the conversation doesn't know yet. */
  endsWithSent: boolean;
  /** The chat was written for somebody who has just begun. */
  isForNewUser: boolean;
  /** Shows at once the rest of an answer that is being written before the user's eyes. */
  showAll: () => void;
}

export function useThread(
  conversationId: string,
  conversation: Conversation | undefined,
): ChatThread {
  const messages = conversation?.messages ?? [];
  const [sent, setSent] = useAtom(messageOnItsWayAtom(conversationId));
  const endsWithSent = sent !== undefined && !hasNewQuestion(messages, sent.known);
  const hasArrived = sent !== undefined && !endsWithSent;
  useEffect(() => {
    // Only who still looks at the chat wants to know which question was the last.
    return hasArrived ? () => setSent((last) => (last === sent ? undefined : last)) : undefined;
  }, [hasArrived, sent, setSent]);
  const { shouldSimulateStreaming, onSimulateStreamingComplete, showConnectorSuiteUpsell } =
    useSeededOnboardingStreaming({ conversationId, conversation });
  const told = useSimulatedStreaming(
    messages,
    shouldSimulateStreaming,
    onSimulateStreamingComplete,
  );
  return {
    messages: endsWithSent ? [...told, sent.message] : told,
    sent,
    endsWithSent,
    isForNewUser: showConnectorSuiteUpsell,
    showAll: onSimulateStreamingComplete,
  };
}
