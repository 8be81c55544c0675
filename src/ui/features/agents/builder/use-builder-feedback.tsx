/*
 * Logs an event for each rating of a builder message, and keeps a disliked message in state, which
 * opens the feedback modal with its text and ids. The events and the modal use the same
 * conversation id, and closing the modal clears the state so that another message can be rated.
 */
import { type ReactNode, useState } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { AnswerFeedbackModal, toPlainText } from '#ui/features/answers/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { useAgenticApp } from '../model/agent-queries.ts';
import type { BuildChat } from './use-build-chat.ts';

/** What the user thinks of the builder. Who dislikes an answer is asked why. */
export function useBuilderFeedback(
  appId: string,
  { messages, newVersion }: BuildChat,
): { rate: (message: ConversationMessage, isGood: boolean) => void; feedbackModal: ReactNode } {
  const { data: app } = useAgenticApp(appId);
  // While the agent is not loaded, or has no conversation id, 'radar' gives 'build-radar'.
  const conversationId = app?.conversationId ?? `build-${appId}`;
  const { logComposeEvent } = useComposeAnalyticsContext({
    appId,
    conversationId,
    versionNumber: newVersion,
  });
  const [rated, setRated] = useState<ConversationMessage>();
  const rate = useStableCallback((message: ConversationMessage, isGood: boolean) => {
    // Both generatedQueryString and queryLength come from the rated message itself: a text of
    // 'Done' is logged with length 4.
    const text = textOf(message);
    logComposeEvent({
      class: 'vesk_assist',
      action: 'click',
      object: 'answer_feedback',
      properties: {
        actionType: isGood ? 'positive' : 'negative',
        entryPoint: 'agentic_apps_builder',
        assistantAiToolId: appId,
        generatedQueryString: text,
        queryLength: text.length,
        conversationId,
        assistRequestId: message.requestId,
      },
    });
    // The rating is logged before the modal opens, so it is on record even if the user closes the
    // modal without giving a reason.
    if (!isGood) setRated(message);
  });
  return {
    rate,
    feedbackModal: (
      <AnswerFeedbackModal
        isOpen={rated !== undefined}
        onClose={() => setRated(undefined)}
        conversationId={conversationId}
        // No chat of the cloud holds it under this id.
        manualConversationLog={messages.map((message) => ({
          role: message.messageType.case,
          text: textOf(message),
        }))}
        quotedText={rated && textOf(rated)}
        spanId={rated?.spanId}
        requestId={rated?.requestId}
        braintrustProjectName={app?.braintrustProjectName}
        ticketTitleSuffix="Agentic Apps Builder Feedback"
        logComposeEvent={logComposeEvent}
      />
    ),
  };
}

/**
 * Assistant messages have to be turned into plain text, while others carry a text of their own. A
 * message without one gives '', so its length can still be read.
 */
function textOf({ messageType }: ConversationMessage): string {
  if (messageType.case === 'assistantMessage') return toPlainText(messageType.value);
  return messageType.value?.text ?? '';
}
