import { Check, Share } from 'lucide-react';
import { memo, type RefObject, useContext, useEffect, useState } from 'react';
import type { AssistantMessage, ConversationMessage } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Copy, Refresh, ThumbsDown, ThumbsUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './answer-actions.css.ts';
import { type AnswerHandlers, AnswerHandlersContext } from './answer-handlers.ts';
import { copyAnswer } from './copy-answer.ts';

const Done = createGlyph(Check);
const ShareOut = createGlyph(Share);
/** Milliseconds that the sign of a finished copy stays. */
const copiedMs = 2000;

export interface AnswerActionsProps {
  message: ConversationMessage;
  answer: AssistantMessage;
  /** Its text on the screen. */
  textRef: RefObject<HTMLElement | null>;
  /** Older answers show theirs only when the user is there. */
  isLast: boolean;
}

export function AnswerActions({ isLast, ...answerProps }: AnswerActionsProps) {
  const { t } = useTranslation();
  const { message } = answerProps;
  const { retry, renderEnd } = useAnswerHandlers(message);
  return (
    <div className={styles.actions} data-is-last={isLast}>
      <LastingActions {...answerProps} />
      {retry && isLast && <Action icon={Refresh} label={t('retry')} onClick={retry} />}
      {renderEnd && <div className={styles.end}>{renderEnd(message)}</div>}
    </div>
  );
}

/** What the page itself has said can only be copied: the assistant knows nothing of it. */
function useAnswerHandlers({ id }: ConversationMessage): AnswerHandlers {
  const handlers = useContext(AnswerHandlersContext);
  return id === '' ? {} : handlers;
}

/** These stay when the next question comes, which is to be on screen at once. */
const LastingActions = memo(function LastingActions({
  message,
  answer,
  textRef,
}: Omit<AnswerActionsProps, 'isLast'>) {
  const { t } = useTranslation();
  const { rate, share } = useAnswerHandlers(message);
  const [isCopied, setIsCopied] = useState(false);
  const [rating, setRating] = useState<'good' | 'bad'>();
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), copiedMs);
    return () => clearTimeout(timer);
  }, [isCopied]);

  const rateAs = (value: 'good' | 'bad') => {
    setRating(value);
    rate?.(message, value === 'good');
  };
  return (
    <>
      <Action
        icon={isCopied ? Done : Copy}
        label={t(isCopied ? 'copied_answer' : 'copy_answer')}
        onClick={() => void copyAnswer(answer, textRef.current).then(() => setIsCopied(true))}
      />
      {rate && (
        <>
          <Action
            icon={ThumbsUp}
            label={t('thumbs_up')}
            isPressed={rating === 'good'}
            onClick={() => rateAs('good')}
          />
          <Action
            icon={ThumbsDown}
            label={t('thumbs_down')}
            isPressed={rating === 'bad'}
            onClick={() => rateAs('bad')}
          />
        </>
      )}
      {share && <Action icon={ShareOut} label={t('share')} onClick={() => share(message)} />}
    </>
  );
});

interface ActionProps {
  icon: Glyph;
  label: string;
  isPressed?: boolean;
  onClick: () => void;
}

function Action({ icon, label, isPressed, onClick }: ActionProps) {
  return (
    // The next questions lie below it, to be clicked.
    <Tooltip title={label} placement="bottom" ariaDescription="" shouldDisablePointerEvents>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={label}
        aria-pressed={isPressed}
        className={isPressed ? styles.chosen : styles.quiet}
        onClick={onClick}
      >
        <UIIcon src={icon} size="small" />
      </IconButton>
    </Tooltip>
  );
}
