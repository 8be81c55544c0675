/*
 * Offers suggested questions and an input for one's own, and sends either to the conversation
 * before going to its chat. Both ways meet in handleSubmitFollowUp, which shares one waiting flag,
 * so that a question on its way disables the suggestions and marks the input as waiting. In the
 * launcher window there is only a button, which opens the chat without posting anything. The
 * places for questions are exported as well, because the card needs them before there is a
 * conversation.
 */
import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { Conversation, SuggestedQuery } from '#chat-model/conversation.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { conversationRoute } from '#ui/features/chat/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  composePromptSentEvent,
  followUpSuggestionEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { type FollowUp, postFollowUp } from './answer-conversations.ts';
import { AnswerFollowUpInput } from './answer-follow-up-input.tsx';
import * as styles from './answers.css.ts';
import type { AnswerLoadingState } from './use-answer-conversation.ts';
import { useFollowUpFacts } from './use-follow-up-facts.ts';

export interface MultiAnswerFollowUpsProps {
  conversation: Conversation;
  /** The conversation's id on this machine. */
  conversationId: string;
  loadingState: AnswerLoadingState;
  /** The questions stand beside the answer, where there is room for fewer. */
  isBeside: boolean;
}

/** Beside the answer: so many, and none that is longer. */
const short = { count: 2, length: 55 };

const log = tagged('serp-follow-ups');

/** What can be asked next. The answer to that is in the chat, where the conversation goes on. */
export function MultiAnswerFollowUps({
  conversation,
  conversationId,
  loadingState,
  isBeside,
}: MultiAnswerFollowUpsProps) {
  const { t } = useTranslation();
  const { handleSubmitFollowUp, handleLauncherFollowUpClick, waitingForResponse } =
    useFollowUpActions(conversation, conversationId);
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
  });
  const facts = useFollowUpFacts(conversation, isBeside);
  // Both events are logged before the question is posted, so they tell that it was chosen, not
  // that it arrived. The result can be ignored, as handleSubmitFollowUp catches its own failures.
  const askSuggested = (suggestion: SuggestedQuery) => {
    const { text } = suggestion;
    logComposeEvent(
      composePromptSentEvent({ ...facts, queryString: text, queryLength: text.length }),
    );
    logComposeEvent(followUpSuggestionEvent({ ...facts, generatedQueryString: text }));
    void handleSubmitFollowUp(suggestion);
  };

  // This return has to stay below the hooks, which React needs in the same order at each render.
  if (isLauncherWindow) {
    return (
      <Button variant="transparent" onClick={handleLauncherFollowUpClick}>
        {t('answers_ask_a_follow_up')}
      </Button>
    );
  }

  const { suggestedQueries } = conversation;
  const isWaiting = loadingState !== 'done';
  // Suggestions that arrive while the answer still streams are shown at once. When the answer is
  // done and there are none, the heading is left out and only the input remains.
  if (isWaiting && suggestedQueries.length === 0)
    return <FollowUpPlaces count={isBeside ? 2 : 3} />;
  // Filtering comes before cutting, so a long question doesn't use up a place. With lengths of 70,
  // 40, 55 and 20, those of 40 and 55 are shown.
  const shown = isBeside
    ? suggestedQueries.filter(({ text }) => text.length <= short.length).slice(0, short.count)
    : suggestedQueries;
  return (
    <div className={styles.followUps}>
      {shown.length > 0 && (
        <h3 className={styles.followUpHead}>
          {t('conversation_suggested_queries_title_kqz_atux')}
        </h3>
      )}
      {shown.map((query) => (
        <StylelessButton
          key={query.uuid || query.text}
          className={styles.followUp}
          disabled={waitingForResponse}
          onClick={() => askSuggested(query)}
        >
          {query.text}
        </StylelessButton>
      ))}
      <AnswerFollowUpInput
        conversation={conversation}
        isBeside={isBeside}
        isWaiting={waitingForResponse || isWaiting}
        onSubmit={(text) => handleSubmitFollowUp({ text })}
      />
    </div>
  );
}

/** Both lead to the chat. */
function useFollowUpActions(conversation: Conversation, conversationId: string) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  // Success leaves this true, so that the controls stay disabled while the page changes to the
  // chat.
  const [waitingForResponse, setWaitingForResponse] = useState(false);
  const isHere = useIsHere();
  // Carries the server's id and the one on this machine, so the chat opens on this very
  // conversation.
  const address = conversationRoute({
    serverConversationId: conversation.serverConversationId,
    clientConversationId: conversationId,
  });
  return {
    waitingForResponse,
    handleLauncherFollowUpClick: () =>
      navigate(address, { state: createChatLaunchRequest('serp_follow_up') }),
    /** Resolves to false when the question wasn't taken: then it can be sent again. */
    async handleSubmitFollowUp(followUp: FollowUp): Promise<boolean> {
      // A question that comes while another is under way is turned down, not queued.
      if (waitingForResponse) return false;
      setWaitingForResponse(true);
      try {
        await postFollowUp(conversationId, followUp);
        // Whoever has left the results meanwhile stays where they are.
        if (isHere.current) await navigate(address);
        // Also true when the navigation was skipped: the question has been posted either way, and
        // sending it again would ask it twice.
        return true;
      } catch (error) {
        log.errorRemoteNoPii('A follow-up was not posted', error);
        showSnackbar({ title: t('something_went_wrong') });
        // Only a failure frees the controls, so that the user can try again from the same place.
        setWaitingForResponse(false);
        return false;
      }
    },
  };
}

/** While the assistant thinks of questions. */
export function FollowUpPlaces({ count }: { count: number }) {
  // Uses the same heading and wrapper as the real questions, so that little moves when they
  // replace the places.
  const { t } = useTranslation();
  return (
    <div className={styles.followUps}>
      <h3 className={styles.followUpHead}>{t('conversation_suggested_queries_title_kqz_atux')}</h3>
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike
        <Skeleton.Box key={index} height={36} withBorderRadius="medium" />
      ))}
    </div>
  );
}
