/*
 * Draws two parts of the answer card: its heading row and the grey lines that hold the answer's
 * place. While an answer loads, the heading puts a status text where the title will be, so the
 * icon, the row and the accessory beside it stay where they are. Both parts hold no state of their
 * own.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import * as styles from './answers.css.ts';
import type { AnswerCardContainerProps } from './multi-answer-card-container.tsx';

/** What the card is called, or what the assistant does before it answers. */
export function AnswerCardHead({
  title,
  titleAccessory,
  isLoading,
}: Pick<AnswerCardContainerProps, 'title' | 'titleAccessory'> & { isLoading: boolean }) {
  const { t } = useTranslation();
  const { connections } = useConnectors();
  return (
    <div className={styles.headRow}>
      <h2 className={styles.head}>
        <UIIcon src={Sparkles} size="small" className={styles.sign} />
        {isLoading ? (
          <span className={styles.quiet} role="status">
            {t('answers_loading_text', { count: connections.length })}
          </span>
        ) : (
          title
        )}
      </h2>
      {titleAccessory}
    </div>
  );
}

/** Where the answer will stand. */
export function AnswerPlaces() {
  // Two lines of default width and a shorter one of 300 look like a paragraph that ends early.
  return (
    <>
      <Skeleton.Text />
      <Skeleton.Text />
      <Skeleton.Text width={300} />
    </>
  );
}
