/*
 * Draws an icon, a title and a message in the middle of the page, with room for an action below.
 * Callers pass message keys, not texts, and the translation happens here, so a page that uses this
 * needs `t` only for its own children.
 */
import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import * as styles from './pages.css.ts';

export interface EmptyPageProps {
  /**
   * The component itself, not an element, since size and stroke are set here.
   */
  icon: LucideIcon;
  titleKey: PlainMessageKey;
  messageKey: PlainMessageKey;
  /** What the user can do instead. */
  children?: ReactNode;
}

/** A page with nothing to show, which says why. */
export function EmptyPage({ icon: Icon, titleKey, messageKey, children }: EmptyPageProps) {
  const { t } = useTranslation();
  return (
    <section className={styles.emptyPage}>
      <Icon size={28} strokeWidth={1.5} aria-hidden="true" className={styles.emptyIcon} />
      <Title tagName="h1" size="small" weightVariant="emphasized">
        {t(titleKey)}
      </Title>
      <Text color="subtle">{t(messageKey)}</Text>
      {children}
    </section>
  );
}
