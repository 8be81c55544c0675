/*
 * Puts together the answer, its title and the follow-ups, and hands them as ready nodes to a
 * container that lays them out for the variant. The container gives its content element back
 * through contentRef; its measured height returns as contentHeight, and the dwell hook gets the
 * same element. The loading state decides what is drawn: places while the answer is awaited, real
 * follow-ups from streaming on, and none after an error. The see-more reports are built here too,
 * so that both layouts send the same facts.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { findPendingToolCalls } from '#chat-model/pending-tool-calls.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { breakpoints } from '#ui/design/tokens/responsive-value.ts';
import { ConversationMessageList } from '#ui/features/answers/entry.ts';
import { PendingToolCalls } from '#ui/features/chat/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';
import { answerSeeMoreClickEvent, answerSeeMoreShownEvent } from '../search-page-events.ts';
import { postQuery } from './answer-conversations.ts';
import { useAnswerDwell, useTimeToFirstContent } from './answer-events.ts';
import * as styles from './answers.css.ts';
import {
  type AnswerCardVariant,
  MultiAnswerCardContainer,
} from './multi-answer-card-container.tsx';
import { FollowUpPlaces, MultiAnswerFollowUps } from './multi-answer-follow-ups.tsx';
import { type AnswerLoadingState, isEmptyAnswer } from './use-answer-conversation.ts';
import { useHeight } from './use-answer-truncation.ts';

export interface MultiAnswerCardProps {
  variant: AnswerCardVariant;
  query: string;
  /** The conversation's id on this machine. Undefined until it has begun. */
  conversationId: string | undefined;
  conversation: Conversation | undefined;
  /** The query and what was answered. */
  messages: readonly ConversationMessage[];
  loadingState: AnswerLoadingState;
  /** What the assistant calls its answer, if anything. */
  title: string | undefined;
  titleAccessory?: ReactNode;
}

/** The assistant's answer to the query, and what can be asked next. */
export function MultiAnswerCard({
  variant,
  query,
  conversationId,
  conversation,
  messages,
  loadingState,
  title,
  titleAccessory,
}: MultiAnswerCardProps) {
  const { t } = useTranslation();
  // The setter serves as the ref callback. Unlike a ref object, it renders the card again when the
  // element comes or goes, and so the hooks that take the element can begin or stop watching it.
  const [content, contentRef] = useState<HTMLElement | null>(null);
  const hasRoom = useMediaQuery(`(min-width: ${breakpoints.medium}px)`);
  const hasTwoColumns = useFeatureEnabled('vqj_2025_11_10_answers_in_serp_two_column');
  // Two columns need the wide variant, the flag and the room, all at once. An error drops back to
  // one column, since there are no follow-ups then to fill the second.
  const isBeside = variant === 'wide' && hasTwoColumns && hasRoom && loadingState !== 'error';
  const [hasWaited, setHasWaited] = useState(false);
  // Setting state while rendering makes React render again at once, and the check of hasWaited
  // keeps that from going on for ever. The flag never returns to false: a card that went from
  // 'initiating' to 'done' is still awaited, while one that starts with a finished answer is not.
  if (loadingState === 'initiating' && !hasWaited) setHasWaited(true);
  useTimeToFirstContent(query, loadingState);
  useAnswerDwell(content, query);
  // Two of the props below call hooks, so no early return may be put above this one.
  return (
    <MultiAnswerCardContainer
      variant={variant}
      loadingState={loadingState}
      contentRef={contentRef}
      isBeside={isBeside}
      titleAccessory={titleAccessory}
      contentHeight={useHeight(content)}
      title={title || t('answers_header_title')}
      reportSeeMore={useSeeMoreReport(query, conversation, isBeside)}
      answer={
        conversationId && (
          <AnswerBody
            conversationId={conversationId}
            query={query}
            messages={messages}
            loadingState={loadingState}
            isAwaited={hasWaited}
          />
        )
      }
      followUps={
        conversation && conversationId && loadingState !== 'initiating'
          ? loadingState !== 'error' && (
              <MultiAnswerFollowUps
                conversation={conversation}
                conversationId={conversationId}
                loadingState={loadingState}
                isBeside={isBeside}
              />
            )
          : isBeside && <FollowUpPlaces count={2} />
      }
    />
  );
}

function AnswerBody({
  conversationId,
  query,
  messages,
  loadingState,
  isAwaited,
}: Pick<MultiAnswerCardProps, 'query' | 'messages' | 'loadingState'> & {
  conversationId: string;
  isAwaited: boolean;
}) {
  const { t } = useTranslation();
  // The messages change many times a second while the answer streams. The memo keeps the handlers
  // the same object throughout, as they depend only on the conversation and the query.
  const handlers = useMemo(
    () => ({ retry: () => postQuery(conversationId, query) }),
    [conversationId, query],
  );
  // Blank messages are normal while the answer is still coming, so only 'done' together with no
  // content gives the notice. Pending tool calls stand below either of the two.
  return (
    <>
      {loadingState === 'done' && isEmptyAnswer(messages) ? (
        <p role="status" className={styles.nothing}>
          <strong>{t('answers_no_answer_title')}</strong>
          {t('answers_no_answer_byline')}
        </p>
      ) : (
        <ConversationMessageList
          messages={messages}
          hideFirstUserMessage
          isAwaited={isAwaited}
          handlers={handlers}
        />
      )}
      {findPendingToolCalls(messages).length > 0 && (
        <PendingToolCalls conversationId={conversationId} messages={messages} />
      )}
    </>
  );
}

function useSeeMoreReport(
  query: string,
  conversation: Conversation | undefined,
  isBeside: boolean,
) {
  const { reportSessionAwareQepEvent } = useAnalytics();
  const { searchQueryUuid } = useSearchQueryId();
  // Made once for each mounted card, so that "shown" and "clicked" carry the same id and can be
  // matched. Made in the returned function, it would differ between the two.
  const [answerId] = useState(() => crypto.randomUUID());
  return (kind: 'shown' | 'clicked') => {
    const build = kind === 'shown' ? answerSeeMoreShownEvent : answerSeeMoreClickEvent;
    // The session's ids come through the callback and are spread late: they replace fields of the
    // same name above them, but not sideBySide, which follows.
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      build({
        queryString: query,
        answerId,
        entryPoint: 'search_bar_inline',
        searchQueryUuid,
        conversationId: conversation?.serverConversationId ?? '',
        assistRequestId: conversation?.assistRequestId,
        featureLine: 'assist',
        ...ids,
        sideBySide: isBeside,
      }),
    );
  };
}
