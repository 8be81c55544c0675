import { useEffect, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Copy, ThumbsDown, ThumbsUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { FeedbackDirection } from './brief-feedback.ts';
import * as styles from './feedback.css.ts';

export interface DailySummaryFeedbackProps {
  /** What is rated, to be named in the labels. */
  subject?: 'brief' | 'card';
  /** Of the brief: a card of the next day may have the same place, and hasn't been rated. */
  edition?: string | number | undefined;
  /** Tells screen readers which of several it is. */
  title?: string | undefined;
  /** Called when the user has chosen a thumb. */
  onFeedback?: (direction: FeedbackDirection) => void;
  /** Called when the user has chosen a thumb or taken it back. */
  onChange?: (direction: FeedbackDirection | undefined) => void;
  /** The text that a button copies. Without it there is no such button. */
  copyText?: string;
  onCopy?: () => void;
}

const thumbs = [
  { direction: 'positive', icon: ThumbsUp },
  { direction: 'negative', icon: ThumbsDown },
] as const;

function labelOf(
  direction: FeedbackDirection,
  subject: DailySummaryFeedbackProps['subject'],
): PlainMessageKey {
  const name = direction === 'positive' ? 'helpful' : 'not_helpful';
  return subject ? `daily_summary_feedback_${name}_about_${subject}` : name;
}

/** Tells the makers at once whether something was worth reading. */
export function DailySummaryFeedback({
  subject,
  edition,
  title,
  onFeedback,
  onChange,
  copyText,
  onCopy,
}: DailySummaryFeedbackProps) {
  const { t } = useTranslation();
  const [rating, setRating] = useState<{ direction?: FeedbackDirection; of: typeof edition }>();
  const chosen = rating?.of === edition ? rating?.direction : undefined;
  const choose = (direction: FeedbackDirection) => {
    const next = direction === chosen ? undefined : direction;
    setRating({ of: edition, ...(next && { direction: next }) });
    onChange?.(next);
    if (next) onFeedback?.(next);
  };
  return (
    <div className={styles.controls}>
      {thumbs.map(({ direction, icon }) => (
        <IconButton
          key={direction}
          variant="borderless"
          size="small"
          iconSize={14}
          aria-label={t(labelOf(direction, subject))}
          aria-description={title}
          aria-pressed={direction === chosen}
          className={styles.thumb}
          onClick={() => choose(direction)}
        >
          <UIIcon src={icon} />
        </IconButton>
      ))}
      {copyText && <CopyButton text={copyText} onCopy={onCopy} />}
    </div>
  );
}

/** Milliseconds for which it says what has come of it. */
const noteMs = 2000;

function CopyButton({ text, onCopy }: { text: string; onCopy: (() => void) | undefined }) {
  const { t } = useTranslation();
  const [outcome, setOutcome] = useState<'copied' | 'failed'>();
  useEffect(() => {
    if (!outcome) return;
    const timer = setTimeout(() => setOutcome(undefined), noteMs);
    return () => clearTimeout(timer);
  }, [outcome]);
  const copy = async () => {
    try {
      await getp('platform-actions').copyToClipboard(text);
      setOutcome('copied');
      onCopy?.();
    } catch {
      setOutcome('failed');
    }
  };
  const failure = t('daily_summary_feedback_copy_failed');
  const note = outcome && (outcome === 'copied' ? t('copied') : failure);
  const spoken = outcome && (outcome === 'copied' ? t('copied_to_clipboard') : failure);
  return (
    <>
      <Tooltip title={note ?? t('copy')} ariaDescription="">
        <IconButton
          variant="borderless"
          size="small"
          iconSize={14}
          aria-label={t('copy')}
          onClick={() => void copy()}
        >
          <UIIcon src={Copy} />
        </IconButton>
      </Tooltip>
      {note && (
        <span aria-hidden="true" className={styles.note}>
          {note}
        </span>
      )}
      <span role="status" className={visuallyHidden}>
        {spoken}
      </span>
    </>
  );
}
