import { useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import type { SearchCallOptions } from '../driver/search-driver.ts';
import { type SearchContext, searchDriver } from '../driver/use-search-context.ts';
import { searchResultPageOpenEvent } from '../search-page-events.ts';
import { isImageSearch, useSearchAddress } from './use-search-address.ts';

/** Starts the search that the address names, once for each visit. Returns what starts it once more. */
export function useSearchOfAddress(handleSearch: SearchContext['handleSearch']): () => void {
  const { pathname, search } = useLocation();
  const isReturn = useNavigationType() === 'POP';
  const navigate = useNavigate();
  const { params, navigation } = useSearchAddress();
  const { prefetchedResults, querySubmissionTimestamp, isSearched } = navigation;
  const canSearchByImage = useFeatureEnabled('vesk_2026_04_14_image_similarity_search');
  const searchBlockRankingEnabled = useFeatureEnabled('vesk_2026_01_13_search_block_ranking');
  const isByImage = canSearchByImage && isImageSearch(navigation);

  const searchAddress = (
    visit: Pick<SearchCallOptions, 'querySubmissionTimestamp' | 'prefetchedResults'> = {},
  ) => {
    const { query, filters, searchOptions } = params;
    const { imageUuid, queryImageEmbedding } = navigation;
    handleSearch(query, filters, {
      ...searchOptions,
      searchBlockRankingEnabled,
      ...visit,
      ...(isByImage && {
        ...(imageUuid && { queryImageId: imageUuid }),
        ...(queryImageEmbedding != null && { queryImageEmbedding }),
      }),
    });
  };

  const startSearch = useEffectEvent(() => {
    const { query, filters } = params;
    if (isSearched && !isReturn) return;
    if (isByImage || query || filters.length > 0) {
      // Whoever goes back has sent nothing off.
      const visit = { querySubmissionTimestamp: isReturn ? undefined : querySubmissionTimestamp };
      searchAddress(isByImage ? visit : { ...visit, prefetchedResults });
    } else if (!isImageSearch(navigation)) {
      // The last filter was taken away and there are no words: what the page shows answers nothing.
      const state = isLauncherWindow ? { doNotIntercept: true } : undefined;
      void navigate('/', { replace: true, state });
      return;
    }
    if (!prefetchedResults) return;
    // Prefetched results are old when the user comes back to this entry.
    const { prefetchedResults: _, ...state } = navigation;
    void navigate({ pathname, search }, { replace: true, state });
  });
  // The address alone isn't enough: the same query may be sent off again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they tell one visit from the next
  useEffect(startSearch, [search, querySubmissionTimestamp]);
  const { reportSessionAwareQepEvent, searchSessionManager, withActionSurface } = useAnalytics();
  const reportOpen = useEffectEvent(() =>
    reportSessionAwareQepEvent(['search-session'], (ids) => {
      // By now there is a session, which tells it when it ends.
      searchSessionManager.updateProperties({ hasSerpOpened: true });
      return searchResultPageOpenEvent({ ...withActionSurface({ featureLine: 'search' }), ...ids });
    }),
  );
  useEffect(() => {
    void reportOpen();
    searchDriver.resetBrowserHistoryConnectors();
    return () => searchDriver.resetQuery();
  }, []);
  const latestSearch = useRef(searchAddress);
  useEffect(() => {
    latestSearch.current = searchAddress;
  });
  return useCallback(() => latestSearch.current(), []);
}
