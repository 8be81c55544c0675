import type { ReactNode } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import { viewAllClickEvent } from '../search-page-events.ts';
import * as styles from './list.css.ts';

/** The frame of a list of results. Screen readers hear that there is one. */
export function ResultListSection({ count, children }: { count: number; children: ReactNode }) {
  const { t } = useTranslation();
  // Each app brings more of them, and those of the last search may still stand there for a moment.
  useAnnounced(`${t('aria_search_result_rendered')}: ${t('num_items', { count })}`, {
    settledMs: 500,
  });
  return (
    <section aria-label={t('aria_search_results_list')} className={styles.section}>
      {children}
    </section>
  );
}

export interface SearchResultSectionHeaderProps {
  label: string;
  viewAllLabel?: string;
  onViewAll?: () => void;
}

export function SearchResultSectionHeader({
  label,
  viewAllLabel,
  onViewAll,
}: SearchResultSectionHeaderProps) {
  const { reportSessionAwareQepEvent } = useAnalytics();
  function viewAll() {
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      viewAllClickEvent({
        actionSurface: 'serp',
        actionSurfaceComponent: 'serp_categories',
        featureLine: 'search',
        ...ids,
      }),
    );
    onViewAll?.();
  }
  return (
    <div className={styles.sectionHeader}>
      <h2 className={styles.sectionLabel}>{label}</h2>
      {onViewAll && (
        <Button variant="borderless" size="small" onClick={viewAll}>
          {viewAllLabel}
        </Button>
      )}
    </div>
  );
}
