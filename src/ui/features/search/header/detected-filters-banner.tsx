/*
 * Tells the user that filters were found in the query and offers to drop them. A press first
 * reports the click together with the search it belongs to, then leaves the new search to onClear.
 * The text is a polite live region, so that screen readers can announce it without interrupting.
 */
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { clearAiSearchFiltersClickEvent } from '../search-page-events.ts';
import * as styles from './header.css.ts';

export interface DetectedFiltersBannerProps {
  searchRequestId: string | undefined;
  /** Searches for the query as mere words. */
  onClear: () => void;
}

/** The search has narrowed itself by what the query says. */
export function DetectedFiltersBanner({ searchRequestId, onClear }: DetectedFiltersBannerProps) {
  const { t } = useTranslation();
  const { reportSessionAwareQepEvent, withActionSurface } = useAnalytics();
  function clear() {
    const properties = {
      searchRequestId,
      featureLine: 'search',
      actionSurfaceComponent: 'filter_chip',
    };
    // The event is built in a callback because the session's ids come from the analytics; spread
    // last, they win over properties of the same name.
    reportSessionAwareQepEvent(
      ['search-session'],
      (ids) => clearAiSearchFiltersClickEvent({ ...withActionSurface(properties), ...ids }),
      { shouldExtendSession: true },
    );
    onClear();
  }
  return (
    <div role="status" aria-live="polite" className={styles.suggestion}>
      {t('detected_filters_banner_text')}
      <Button variant="borderless" size="small" onClick={clear}>
        {t('clear_all_filters')}
      </Button>
    </div>
  );
}
