import { useStore } from 'jotai';
import { useCallback } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getp } from '#mesh/services.ts';
import { withFittingChannels } from '#typeahead/search-filters/channel-filters.ts';
import { filtersFromQuery } from '#typeahead/search-filters/filters-from-query.ts';
import { buildSearchPageUrl } from '#typeahead/search-filters/search-page-url.ts';
import { getImageSearchCarryOver } from '#typeahead/search-filters/searched-image.ts';
import { filtersOfResultsAtom, knownFiltersAtom } from '../search/known-filters.ts';
import type { Typeahead } from '../search/use-typeahead.ts';
import type { OmniboxSurface } from '../surface.ts';
import { inBackground } from './launch-context.ts';
import { hasOwnPage } from './own-pages.ts';
import { submissionTime } from './submission-time.ts';

export interface OmniboxSearchHandlersOptions {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  onRequestClose?: (() => void) | undefined;
}

/** Ways to all results of a query. */
export function useOmniboxSearchHandlers({
  typeahead,
  surface,
  onRequestClose,
}: OmniboxSearchHandlersOptions) {
  const { search, setText, setIsOpen } = typeahead;
  const { searchAttemptSessionManager, searchSessionManager } = useAnalytics();
  const navigate = useNavigate();
  const { pathname, search: parameters, state: locationState } = useLocation();
  const store = useStore();

  /** Opens the results of a query that was typed, or that a row has brought. */
  const handleSubmitToSERP = useCallback(
    (query: string, isTyped = true) => {
      const { text, rows, isAnswered } = search.getState();
      const querySubmissionTimestamp = submissionTime();
      // What the cloud has answered already needn't be waited for again.
      const prefetchedResults =
        isAnswered && text === query
          ? rows.flatMap((row) => (row.type === 'search-result' ? row.result : []))
          : [];
      // Channels can't be typed: they stay as long as their app does.
      const channels = surface.isOnResults
        ? store.get(filtersOfResultsAtom).filter(({ type }) => type === 'channel')
        : [];
      const typed = filtersFromQuery(query, [], store.get(knownFiltersAtom));
      const filters = withFittingChannels([...typed, ...channels]);
      searchAttemptSessionManager.updateProperties({ searchSurface: 'top_nav' });
      inBackground(getp('feedback').publishEvent('vesk_search_complete', {}, true));
      setIsOpen(false);
      if (!surface.isModal) setText(query, isTyped);
      const address = buildSearchPageUrl(query, filters);
      void navigate(address, {
        // One step back leaves the results, however often they were asked for.
        replace: address === pathname + parameters,
        state: {
          prefetchedResults,
          querySubmissionTimestamp,
          ...(surface.isOnResults && getImageSearchCarryOver(locationState, filters)),
          ...(surface.isLauncher && hasOwnPage('/search_results') && { doNotIntercept: true }),
        },
      });
      onRequestClose?.();
    },
    [
      search,
      setText,
      setIsOpen,
      navigate,
      store,
      pathname,
      parameters,
      locationState,
      surface.isLauncher,
      surface.isModal,
      surface.isOnResults,
      onRequestClose,
      searchAttemptSessionManager,
    ],
  );

  /** Opens the results of a row's query. */
  const handleTaggedSearchSubmit = useCallback(
    (query: string) => {
      const { text } = search.getState();
      searchSessionManager.updateProperties({ actionSurfaceComponent: 'search_dropdown' });
      handleSubmitToSERP(query, false);
      void searchSessionManager.extendOrCreateSession('select_typeahead_result', undefined, {
        query: text,
      });
    },
    [search, searchSessionManager, handleSubmitToSERP],
  );
  return { handleSubmitToSERP, handleTaggedSearchSubmit };
}
