import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import * as styles from './messages.css.ts';

/** What the assistant has said: its text, drawn by `MarkdownResponse` of the feature "answers", and more. */
export function Answer({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  return (
    <article className={styles.answer} aria-label={t('message_author_aria_label_assistant')}>
      {children}
    </article>
  );
}
