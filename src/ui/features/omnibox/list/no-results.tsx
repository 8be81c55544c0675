/*
 * Draws the message that a query found nothing, and has it announced too. NoResultsForQuery puts
 * the query into a translated sentence, whose truncate tag becomes the span that cuts off long
 * queries.
 */
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import * as styles from './no-results.css.ts';

export function NoResultsForQuery({ query }: { query: string }) {
  const { t } = useTranslation();
  // The announced text leaves out the query, so it stays the same while the query changes.
  useAnnounced(t('no_results'));
  return (
    <div className={styles.message}>
      <EmptyDrawers />
      <div className={styles.texts}>
        <strong className={styles.title}>
          <TranslatedText
            i18nKey="no_search_results_query"
            values={{ query }}
            components={{ truncate: <span className={styles.query} /> }}
          />
        </strong>
        {t('no_search_results_subtitle')}
      </div>
    </div>
  );
}

/** A glass over lines that say nothing. */
function EmptyDrawers() {
  // SVG paints in document order, so the circle has to come after the bars to lie over them.
  return (
    <svg width="72" height="72" viewBox="0 0 72 72" fill="none" aria-hidden="true">
      <g fill="currentColor" opacity=".14">
        <rect x="8" y="14" width="40" height="12" rx="4" />
        <rect x="8" y="30" width="52" height="12" rx="4" />
        <rect x="8" y="46" width="30" height="12" rx="4" />
      </g>
      <circle cx="44" cy="40" r="13" className={styles.glass} />
      <path
        d="m53.5 49.5 8.5 8.5M40 40h8"
        stroke="currentColor"
        strokeWidth="1.75"
        strokeLinecap="round"
      />
    </svg>
  );
}
