import type { ReactNode } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './messages.css.ts';

export interface AnswerProps {
  /** In a log, which would say each new word: `useSpokenWhenWhole` says the text instead. */
  grows?: boolean;
  children: ReactNode;
}

/** What the assistant has said: its text, drawn by `MarkdownResponse` of the feature "answers", and more. */
export function Answer({ grows = false, children }: AnswerProps) {
  const { t } = useTranslation();
  return (
    <article
      className={joinClasses(styles.answer, redactRecordingClassName)}
      aria-label={t('message_author_aria_label_assistant')}
      aria-live={grows ? 'off' : undefined}
    >
      {children}
    </article>
  );
}
