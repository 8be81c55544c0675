/*
 * Offers questions as chips and hands the chosen one, whole, to the caller. Loading comes first:
 * placeholders are drawn even if there are questions already.
 */
import type { SuggestedQuery } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from './suggested-query-chips.css.ts';

export interface SuggestedQueryChipsProps {
  suggestedQueries: readonly SuggestedQuery[];
  onSubmit: (query: SuggestedQuery) => void;
  /** Shows the places of questions that are still being thought of. */
  isLoading?: boolean;
}

/** What the user may want to ask next. */
export function SuggestedQueryChips({
  suggestedQueries,
  onSubmit,
  isLoading = false,
}: SuggestedQueryChipsProps) {
  const { t } = useTranslation();
  if (isLoading) {
    // Hidden from screen readers, as empty boxes tell them nothing. The widths differ so that rows
    // look natural, and they must stay different because they serve as keys.
    return (
      <div className={styles.chips} aria-hidden="true">
        {[220, 180, 200].map((width) => (
          <Skeleton.Box
            key={width}
            width={width}
            height={32}
            withBorderRadius="circular"
            className={styles.place}
          />
        ))}
      </div>
    );
  }
  // Otherwise a labelled section without content would remain for screen readers to find.
  if (suggestedQueries.length === 0) return null;
  return (
    <section className={styles.chips} aria-label={t('conversation_suggested_queries_title')}>
      {suggestedQueries.map((query) => (
        <Chip key={query.uuid || query.text} size="medium" onClick={() => onSubmit(query)}>
          <Chip.Content>{query.text}</Chip.Content>
        </Chip>
      ))}
    </section>
  );
}
