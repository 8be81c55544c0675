import { type Ref, useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { findPendingToolCalls } from '#chat-model/pending-tool-calls.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { Link } from '#ui/design/text/link.tsx';
import { ConversationMessageList } from '#ui/features/answers/entry.ts';
import { PendingToolCalls, useConversation } from '#ui/features/chat/entry.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';
import type { AnswerChatIds } from '../actions/use-result-row-logging.ts';
import { answerSeeMoreClickEvent, answerSeeMoreShownEvent } from '../search-page-events.ts';
import { postQuery } from './answer-conversations.ts';
import { useAnswerDwell, useTimeToFirstContent } from './answer-events.ts';
import * as styles from './answers.css.ts';
import { FollowUpPlaces, MultiAnswerFollowUps } from './multi-answer-follow-ups.tsx';
import {
  answerMessagesOf,
  isEmptyAnswer,
  loadingStateOf,
  useAnswerConversationId,
} from './use-answer-conversation.ts';
import { useAnswerTruncation } from './use-answer-truncation.ts';

export interface MultiAnswerCardProps {
  query: string;
  /** Names the chat to those who report what happens beside it. */
  chatRef: Ref<AnswerChatIds>;
}

/** The assistant's answer to the query. It has its height from the first moment. */
export function MultiAnswerCard({ query, chatRef }: MultiAnswerCardProps) {
  const conversationId = useAnswerConversationId(query);
  const hasTwoColumns = useMediaQuery('(min-width: 1024px)');
  // The results below are there all the same.
  if (conversationId === null) return null;
  return conversationId === undefined ? (
    <WaitingCard hasTwoColumns={hasTwoColumns} />
  ) : (
    <Answer key={conversationId} {...{ conversationId, query, chatRef, hasTwoColumns }} />
  );
}

const privacyArticle = `${buildSettings.helpArticlesUrl}/ai-and-your-data`;

/** Pixels of text before "See more". */
const textHeight = isLauncherWindow ? 128 : 144;

interface AnswerProps extends MultiAnswerCardProps {
  conversationId: string;
  hasTwoColumns: boolean;
}

function Answer({ conversationId, query, chatRef, hasTwoColumns }: AnswerProps) {
  const { t } = useTranslation();
  const { conversation } = useConversation(conversationId);
  const { assistRequestId, serverConversationId } = conversation ?? {};
  useImperativeHandle(
    chatRef,
    () => ({
      assistRequestId,
      conversationId: serverConversationId,
      chatSessionId: conversationId,
    }),
    [assistRequestId, serverConversationId, conversationId],
  );
  const messages = useMemo(() => answerMessagesOf(conversation), [conversation]);
  const loadingState = loadingStateOf(messages);
  const cardRef = useRef<HTMLElement>(null);
  const { contentRef, isTruncated, isExpanded, setIsExpanded } = useAnswerTruncation(textHeight);
  useTimeToFirstContent(query, loadingState);
  useAnswerDwell(cardRef, query);
  const isBeside = hasTwoColumns && loadingState !== 'error';
  const reportSeeMore = useSeeMoreReport({ query, conversation, isBeside, isTruncated });
  const handlers = useMemo(
    () => ({ retry: () => postQuery(conversationId, query) }),
    [conversationId, query],
  );
  if (!conversation || loadingState === 'initiating') {
    return <WaitingCard hasTwoColumns={hasTwoColumns} />;
  }
  const followUps = loadingState !== 'error' && (
    <MultiAnswerFollowUps {...{ conversation, conversationId, loadingState, isBeside }} />
  );
  return (
    <section
      ref={cardRef}
      className={styles.card({ isBeside })}
      aria-label={t('answers_header_title')}
    >
      <div className={styles.main}>
        <h2 className={styles.head}>
          <UIIcon src={Sparkles} size="small" className={styles.sign} />
          {t('answers_header_title')}
        </h2>
        <div
          className={`${styles.text} ${redactRecordingClassName}`}
          style={isExpanded ? undefined : { height: textHeight }}
          // The keyboard, or a selection, has reached what was hidden.
          onScroll={() => setIsExpanded(true)}
        >
          <div ref={contentRef}>
            {loadingState === 'done' && isEmptyAnswer(messages) ? (
              <p role="status" className={styles.nothing}>
                <strong>{t('answers_no_answer_title')}</strong>
                {t('answers_no_answer_byline')}
              </p>
            ) : (
              <ConversationMessageList
                messages={messages}
                hideFirstUserMessage
                handlers={handlers}
              />
            )}
            {findPendingToolCalls(messages).length > 0 && (
              <PendingToolCalls {...{ conversationId, messages }} />
            )}
          </div>
          {isTruncated && (
            <div className={styles.fade}>
              <Button
                variant="transparent"
                size="small"
                onClick={() => {
                  setIsExpanded(true);
                  reportSeeMore();
                }}
              >
                {t('answers_see_more')}
              </Button>
            </div>
          )}
        </div>
        {!isBeside && !isTruncated && followUps}
        <p className={styles.notice}>
          {t('assist_ai_prompt_disclaimer_no_third_party')}{' '}
          <Link href={() => void getp('platform-actions').openURL(privacyArticle)}>
            {t('assist_ai_prompt_external_link')}
          </Link>
        </p>
      </div>
      {isBeside && <div className={styles.beside}>{followUps}</div>}
    </section>
  );
}

/** The card while the assistant looks. */
function WaitingCard({ hasTwoColumns }: { hasTwoColumns: boolean }) {
  const { t } = useTranslation();
  const { connections } = useConnectors();
  return (
    <section className={styles.card({ isBeside: hasTwoColumns })} aria-busy="true">
      <div className={styles.main}>
        <h2 className={styles.head}>
          <UIIcon src={Sparkles} size="small" className={styles.sign} />
          <span className={styles.quiet} role="status">
            {t('answers_loading_text', { count: connections.length })}
          </span>
        </h2>
        <div className={styles.text} style={{ height: textHeight }}>
          <Skeleton.Text />
          <Skeleton.Text />
          <Skeleton.Text width={300} />
        </div>
        <p className={styles.notice} />
      </div>
      {hasTwoColumns && (
        <div className={styles.beside}>
          <FollowUpPlaces count={2} />
        </div>
      )}
    </section>
  );
}

interface SeeMoreReportOptions {
  query: string;
  conversation: Conversation | undefined;
  isBeside: boolean;
  isTruncated: boolean;
}

function useSeeMoreReport({ query, conversation, isBeside, isTruncated }: SeeMoreReportOptions) {
  const { reportSessionAwareQepEvent } = useAnalytics();
  const { searchQueryUuid } = useSearchQueryId();
  const [answerId] = useState(() => crypto.randomUUID());
  const report = (build: typeof answerSeeMoreShownEvent) =>
    void reportSessionAwareQepEvent(['search-session'], (ids) =>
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each time that it shows
  useEffect(() => {
    if (isTruncated) report(answerSeeMoreShownEvent);
  }, [isTruncated]);
  return () => report(answerSeeMoreClickEvent);
}
