/*
 * Joins the two conversations behind a comparison into panes and carries out what the user does
 * with them. The first conversation comes from the chat as a prop, the second is looked up here by
 * its id. Choosing goes through the conversation service, and only when that succeeds do the
 * analytics event, the focus and the feedback dialog follow, in this order; on failure the panes
 * become choosable again.
 */
import { useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { type AnswerComparison, toComparePane } from '#chat-model/compare-pane.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import type { Chat } from '../chat-part.ts';
import { useConversation } from '../client/conversation-state.ts';
import { useConversationProgress } from '../progress/use-conversation-progress.tsx';
import { ChoiceFeedbackModal } from './choice-feedback-modal.tsx';
import { answerPreferredEvent } from './compare-events.ts';
import { ComparePanes } from './compare-panes.tsx';

const log = tagged('chat-compare');

export interface ComparedAnswersProps {
  chat: Chat;
  comparison: AnswerComparison;
  /** The chat's own conversation, once it has heard of the question. */
  conversation: Conversation | undefined;
}

/** Both answers to the last question of a chat, of which the user keeps one. */
export function ComparedAnswers({ chat, comparison, conversation }: ComparedAnswersProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { conversationId, focusInput } = chat;
  // The order carries meaning: the first answer is the left pane and the second the right one,
  // also in the analytics event.
  const [first, second] = comparison;
  const { conversation: other } = useConversation(second.conversationId);
  // The chat itself notes how long the first one thinks.
  useConversationProgress(second.conversationId, other);
  // Undefined as long as nothing is chosen, and again after a choice has failed.
  const [chosenId, setChosenId] = useState<string>();

  const choose = async (paneId: string) => {
    // Set before the service is called, so that the panes know of the choice while it is still
    // under way.
    setChosenId(paneId);
    const isFirst = paneId === first.conversationId;
    // Both conversations are held as they were at the click. The event after the await describes
    // these, even if the service has changed the chat by then.
    const [chosen, rejected] = isFirst ? [conversation, other] : [other, conversation];
    try {
      // The first id is the chat, the second the answer to keep; they are equal when the left one
      // is chosen.
      await getp('conversation').chooseComparedAnswer(conversationId, paneId);
    } catch (error) {
      log.errorRemoteNoPii('An answer could not be chosen', error);
      setChosenId(undefined);
      showSnackbar({ title: t('compare_mode_error_default') });
      return;
    }
    reportQepEvent(answerPreferredEvent(isFirst ? 'left' : 'right', chosen, rejected));
    // The button is gone, and the dialog gives the keyboard back to whoever had it.
    focusInput();
    showModal((close) => <ChoiceFeedbackModal conversationId={conversationId} onClose={close} />);
  };
  return (
    <ComparePanes
      panes={[toComparePane(first, conversation), toComparePane(second, other)]}
      drafts={{
        [first.conversationId]: conversation?.markdownDraft,
        [second.conversationId]: other?.markdownDraft,
      }}
      chosenId={chosenId}
      onChoose={(paneId) => void choose(paneId)}
      onRetry={(paneId) => {
        // A failed retry is only logged, while a failed choice also shows a snackbar.
        getp('conversation')
          .retryComparedAnswer(conversationId, paneId)
          .catch((error: unknown) => {
            log.errorRemoteNoPii('An answer could not be asked for again', error);
          });
      }}
    />
  );
}
