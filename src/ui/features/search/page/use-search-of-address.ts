import { useEffect, useEffectEvent } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import { type SearchContext, searchDriver } from '../driver/use-search-context.ts';
import { useSearchAddress } from './use-search-address.ts';

/** Starts the search that the address names, once for each visit. */
export function useSearchOfAddress(handleSearch: SearchContext['handleSearch']): void {
  const { pathname, search } = useLocation();
  const isReturn = useNavigationType() === 'POP';
  const navigate = useNavigate();
  const { params, navigation } = useSearchAddress();
  const { prefetchedResults, querySubmissionTimestamp, isSearched } = navigation;

  const startSearch = useEffectEvent(() => {
    const { query, filters, searchOptions } = params;
    if (isSearched && !isReturn) return;
    if (query || filters.length > 0) {
      handleSearch(query, filters, {
        ...searchOptions,
        prefetchedResults,
        // Whoever goes back has sent nothing off.
        querySubmissionTimestamp: isReturn ? undefined : querySubmissionTimestamp,
      });
    }
    if (!prefetchedResults) return;
    // They are old when the user comes back to this entry.
    const { prefetchedResults: _, ...state } = navigation;
    void navigate({ pathname, search }, { replace: true, state });
  });
  // The address alone isn't enough: the same query may be sent off again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they tell one visit from the next
  useEffect(startSearch, [search, querySubmissionTimestamp]);
  useEffect(() => {
    searchDriver.resetBrowserHistoryConnectors();
    return () => searchDriver.resetQuery();
  }, []);
}
