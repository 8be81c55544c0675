/*
 * Reports which filters users select and deselect, as analytics events within a search session,
 * and passes clicks on to the feedback service. The returned functions start their work without
 * letting the caller wait for it.
 */
import { useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getp } from '#mesh/services.ts';
import { filterDeselectEvent, filterSelectEvent } from '../search-page-events.ts';

interface ReportedFilter {
  veskFilterName: string | undefined;
  veskFilterType: string;
  [property: string]: unknown;
}

/** Tells what users narrow their searches by. */
export function useFilterReports(query: string) {
  const { reportSessionAwareQepEvent, searchSessionManager } = useAnalytics();
  const hasQuery = query.length > 0;
  // The functions depend on whether there is a query, not on its words, so typing on doesn't
  // replace them.
  return useMemo(() => {
    const report = async (build: typeof filterSelectEvent, filter: ReportedFilter) => {
      // The session is extended or begun first, because the event is built with the ids of the
      // search session.
      await searchSessionManager.extendOrCreateSession('select_filter');
      // The property is written only when it is true, so an empty query doesn't set it back.
      if (hasQuery) searchSessionManager.updateProperties({ hasQuery });
      // The ids are spread last and win over a property of the same name in the filter.
      reportSessionAwareQepEvent(['search-session'], (ids) =>
        build({
          ...filter,
          hasQuery,
          isTypeahead: false,
          featureLine: 'search',
          actionSurface: 'serp',
          actionSurfaceComponent: 'search_bar',
          ...ids,
        }),
      );
    };
    return {
      select: (filter: ReportedFilter) => void report(filterSelectEvent, filter),
      deselect: (filter: ReportedFilter) => void report(filterDeselectEvent, filter),
      /** Lets surveys know. */
      click: (properties: Record<string, unknown>) =>
        void getp('feedback').publishEvent('vesk_search_filter_click', properties, false),
    };
  }, [reportSessionAwareQepEvent, searchSessionManager, hasQuery]);
}
