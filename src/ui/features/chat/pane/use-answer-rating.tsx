/*
 * Reports each rating to analytics and, after a bad one, keeps the message in state, which opens
 * the feedback modal. The modal is returned as a node for the caller to place. Closing it clears
 * the message, so the one state is both the open flag and the subject.
 */
import { type ReactNode, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { AnswerFeedbackModal, toPlainText } from '#ui/features/answers/entry.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

/** What the user thinks of an answer. Who dislikes one is asked why. */
export function useAnswerRating(conversation: Conversation | undefined): {
  rate: (message: ConversationMessage, isGood: boolean) => void;
  feedbackModal: ReactNode;
} {
  const { reportQepEvent } = useAnalytics();
  const [rated, setRated] = useState<ConversationMessage>();
  // Without a conversation all four are undefined. The request and span ids only stand in for a
  // message that has none of its own.
  const { serverConversationId, assistRequestId, spanId, braintrustProjectName } =
    conversation ?? {};
  const rate = useStableCallback((message: ConversationMessage, isGood: boolean) => {
    reportQepEvent({
      class: 'vesk_assist',
      action: 'click',
      object: 'answer_feedback',
      properties: {
        featureLine: 'assist',
        actionType: isGood ? 'positive' : 'negative',
        conversationId: serverConversationId,
        assistRequestId: message.requestId ?? assistRequestId,
      },
    });
    // A good rating leaves the state alone, so it neither opens nor closes the modal.
    if (!isGood) setRated(message);
  });
  // Only an assistant message has text to quote; for another kind the modal opens without a quote.
  const answer =
    rated?.messageType.case === 'assistantMessage' ? rated.messageType.value : undefined;
  return {
    rate,
    feedbackModal: (
      <AnswerFeedbackModal
        isOpen={rated !== undefined}
        onClose={() => setRated(undefined)}
        conversationId={serverConversationId}
        quotedText={answer && toPlainText(answer)}
        spanId={rated?.spanId ?? spanId}
        requestId={rated?.requestId ?? assistRequestId}
        braintrustProjectName={braintrustProjectName}
      />
    ),
  };
}
