import type { ReactNode } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { viewAllClickEvent } from '../search-page-events.ts';
import * as styles from './list.css.ts';

/** The frame of a list of results. Screen readers hear that there is one. */
export function ResultListSection({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  return (
    <section aria-label={t('aria_search_results_list')} className={styles.section}>
      <div role="status" aria-live="polite" className={visuallyHidden}>
        {t('aria_search_result_rendered')}
      </div>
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
