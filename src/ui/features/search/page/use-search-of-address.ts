import { useEffect, useEffectEvent } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { type SearchContext, searchDriver } from '../driver/use-search-context.ts';
import { searchResultPageOpenEvent } from '../search-page-events.ts';
import { isImageSearch, useSearchAddress } from './use-search-address.ts';

/** Starts the search that the address names, once for each visit. */
export function useSearchOfAddress(handleSearch: SearchContext['handleSearch']): void {
  const { pathname, search } = useLocation();
  const isReturn = useNavigationType() === 'POP';
  const navigate = useNavigate();
  const { params, navigation } = useSearchAddress();
  const { prefetchedResults, querySubmissionTimestamp, isSearched } = navigation;
  const canSearchByImage = useFeatureEnabled('vesk_2026_04_14_image_similarity_search');
  const searchBlockRankingEnabled = useFeatureEnabled('vesk_2026_01_13_search_block_ranking');

  const startSearch = useEffectEvent(() => {
    const { query, filters, searchOptions } = params;
    if (isSearched && !isReturn) return;
    const options = {
      ...searchOptions,
      searchBlockRankingEnabled,
      // Whoever goes back has sent nothing off.
      querySubmissionTimestamp: isReturn ? undefined : querySubmissionTimestamp,
    };
    const { imageUuid, queryImageEmbedding } = navigation;
    if (canSearchByImage && isImageSearch(navigation)) {
      handleSearch(query, filters, {
        ...options,
        ...(imageUuid && { queryImageId: imageUuid }),
        ...(queryImageEmbedding != null && { queryImageEmbedding }),
      });
    } else if (query || filters.length > 0) {
      handleSearch(query, filters, { ...options, prefetchedResults });
    } else if (!isImageSearch(navigation)) {
      // The last filter was taken away and there are no words: what the page shows answers nothing.
      const state = isLauncherWindow ? { doNotIntercept: true } : undefined;
      void navigate('/', { replace: true, state });
      return;
    }
    if (!prefetchedResults) return;
    // They are old when the user comes back to this entry.
    const { prefetchedResults: _, ...state } = navigation;
    void navigate({ pathname, search }, { replace: true, state });
  });
  // The address alone isn't enough: the same query may be sent off again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they tell one visit from the next
  useEffect(startSearch, [search, querySubmissionTimestamp]);
  const { reportSessionAwareQepEvent, withActionSurface } = useAnalytics();
  const reportOpen = useEffectEvent(() =>
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      searchResultPageOpenEvent({ ...withActionSurface({ featureLine: 'search' }), ...ids }),
    ),
  );
  useEffect(() => {
    void reportOpen();
    searchDriver.resetBrowserHistoryConnectors();
    return () => searchDriver.resetQuery();
  }, []);
}
