import { type ReactNode, useState } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './messages.css.ts';

export interface QuestionProps {
  /** What the user has written, of which long ones are folded, or something drawn in its place. */
  text?: ReactNode;
  /** The passage that the question is about. */
  quote?: string | undefined;
  /** Above the text, such as what was attached. */
  children?: ReactNode;
  /** Below the text. */
  footer?: ReactNode;
}

/** What the user has said. */
export function Question({ text, quote, children, footer }: QuestionProps) {
  const { t } = useTranslation();
  return (
    <article
      className={joinClasses(styles.question, redactRecordingClassName)}
      aria-label={t('message_author_aria_label_user')}
      // In a log. Nobody has to hear what they have just written.
      aria-live="off"
    >
      {quote && <blockquote className={styles.quote}>{quote}</blockquote>}
      {children}
      {typeof text === 'string' && text !== '' ? (
        <QuestionText text={text} />
      ) : (
        text && (
          <div className={styles.questionText} data-is-drawn>
            {text}
          </div>
        )
      )}
      {footer}
    </article>
  );
}

/** Longer questions are folded: what was pasted into one may fill screens. */
const longest = { letters: 1000, lines: 12 };

function QuestionText({ text }: { text: string }) {
  const { t } = useTranslation();
  const [isWhole, setIsWhole] = useState(false);
  const isLong = text.length > longest.letters || text.split('\n').length > longest.lines;
  return (
    <>
      <div className={styles.questionText} data-is-folded={isLong && !isWhole}>
        {text}
      </div>
      {isLong && (
        <Button
          variant="borderless"
          size="small"
          aria-expanded={isWhole}
          onClick={() => setIsWhole(!isWhole)}
        >
          {t(isWhole ? 'show_less_answer' : 'show_more_answer')}
        </Button>
      )}
    </>
  );
}
