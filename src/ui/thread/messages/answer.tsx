import type { ReactNode } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './messages.css.ts';

/** What the assistant has said: its text, drawn by `MarkdownResponse` of the feature "answers", and more. */
export function Answer({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  return (
    <article
      className={joinClasses(styles.answer, redactRecordingClassName)}
      aria-label={t('message_author_aria_label_assistant')}
      // It grows. `useSpokenWhenWhole` says the text.
      aria-live="off"
    >
      {children}
    </article>
  );
}
