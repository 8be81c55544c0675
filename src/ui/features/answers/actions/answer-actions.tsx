/*
 * Draws the row of actions under an answer: copying, rating, sharing, asking again and whatever
 * the page adds at the end. The handlers come from context, and apart from copying, an action
 * without its handler isn't drawn. The row is split in two because `isLast` changes when the next
 * question comes: only the outer part receives it, so the memoised inner part needn't render again
 * while its other props and the context stay the same.
 */
import { Share } from 'lucide-react';
import { memo, type RefObject, useContext, useState } from 'react';
import type { AssistantMessage, ConversationMessage } from '#chat-model/conversation.ts';
import type { FlairEnvelope } from '#chat-model/flair.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Refresh, ThumbsDown, ThumbsUp } from '#ui/design/icons/glyphs.ts';
import { findCharts } from '../cards/chart/copy-chart.ts';
import * as styles from './answer-actions.css.ts';
import { type AnswerHandlers, AnswerHandlersContext } from './answer-handlers.ts';
import { CopyAction } from './copy-action.tsx';
import { copyAnswer, findResults } from './copy-answer.ts';
import { MessageAction } from './message-action.tsx';

const ShareOut = createGlyph(Share);

export interface AnswerActionsProps {
  message: ConversationMessage;
  answer: AssistantMessage;
  /** What the answer shows beside its text. */
  cards: readonly FlairEnvelope[];
  /** The answer's text on the screen. */
  textRef: RefObject<HTMLElement | null>;
  /** Older answers show theirs only when the user is there. */
  isLast: boolean;
}

export function AnswerActions({ isLast, ...answerProps }: AnswerActionsProps) {
  const { t } = useTranslation();
  const { message } = answerProps;
  // For a message with an empty id both are undefined, so neither is drawn.
  const { retry, renderEnd } = useAnswerHandlers(message);
  return (
    <div className={styles.actions} data-is-last={isLast}>
      <LastingActions {...answerProps} />
      {retry && isLast && <MessageAction icon={Refresh} label={t('retry')} onClick={retry} />}
      {renderEnd && <div className={styles.end}>{renderEnd(message)}</div>}
    </div>
  );
}

/** What the page itself has said can only be copied: the assistant knows nothing of it. */
function useAnswerHandlers({ id }: ConversationMessage): AnswerHandlers {
  // React needs its hooks called in the same order on every render, so the context is read before
  // the id is looked at.
  const handlers = useContext(AnswerHandlersContext);
  return id === '' ? {} : handlers;
}

/** These actions stay when the next question comes, which is to be on screen at once. */
const LastingActions = memo(function LastingActions({
  message,
  answer,
  cards,
  textRef,
}: Omit<AnswerActionsProps, 'isLast'>) {
  const { t } = useTranslation();
  const locale = useUiLocale();
  const { rate, share } = useAnswerHandlers(message);
  // Lives only as long as this component: it starts empty on each mount, whatever was rated
  // before.
  const [rating, setRating] = useState<'good' | 'bad'>();

  const rateAs = (value: 'good' | 'bad') => {
    // The thumb is marked at once, whatever becomes of the report. A second click on it reports
    // the same rating again and doesn't take it back.
    setRating(value);
    rate?.(message, value === 'good');
  };
  return (
    <>
      <CopyAction
        label={t('copy_answer')}
        copy={() => {
          // Gathered on the click and not while rendering. The ref is read then, too; if it is
          // null, the copy has plain text but no HTML.
          const found = findResults(message, cards);
          return copyAnswer(answer, { found, charts: findCharts(cards, locale) }, textRef.current);
        }}
      />
      {rate && (
        <>
          <MessageAction
            icon={ThumbsUp}
            label={t('thumbs_up')}
            isPressed={rating === 'good'}
            onClick={() => rateAs('good')}
          />
          <MessageAction
            icon={ThumbsDown}
            label={t('thumbs_down')}
            isPressed={rating === 'bad'}
            onClick={() => rateAs('bad')}
          />
        </>
      )}
      {share && <MessageAction icon={ShareOut} label={t('share')} onClick={() => share(message)} />}
    </>
  );
});
