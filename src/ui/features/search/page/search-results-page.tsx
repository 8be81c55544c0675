import { useCallback, useEffect, useEffectEvent } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import type { SearchFilter } from '#api/search-filter.ts';
import { useResultHandlers } from '../actions/use-result-handlers.ts';
import {
  type SearchContext,
  searchDriver,
  useSearchContext,
} from '../driver/use-search-context.ts';
import { SearchResults } from '../list/search-results.tsx';
import * as styles from './search-results-page.css.ts';
import { useGoToSearch, useSearchAddress } from './use-search-address.ts';

/** Everything that was found for a query. */
export function SearchResultsPage() {
  const context = useSearchContext();
  const { query, filters, results, handleSearch, logTTFR } = context;
  const { params, navigation } = useSearchAddress();
  const goToSearch = useGoToSearch();
  useSearchOfAddress(handleSearch);
  const hasResults = results.length > 0;
  useEffect(() => {
    if (hasResults) logTTFR();
  }, [hasResults, logTTFR]);
  const changeFilters = useCallback(
    (next: readonly SearchFilter[]) => goToSearch(params.query, next, params.searchOptions),
    [goToSearch, params],
  );
  const handlers = useResultHandlers({
    query,
    filters,
    results,
    querySubmissionTimestamp: navigation.querySubmissionTimestamp,
    onPersonFilter: useCallback(
      (person) =>
        changeFilters([...params.filters.filter(({ type }) => type !== 'person'), person]),
      [changeFilters, params.filters],
    ),
  });

  return (
    <div className={styles.page}>
      <SearchResults
        {...{ query, results, handlers }}
        loading={context.loading}
        error={context.error}
        activeFilters={filters}
        resetAllFilters={() => changeFilters([])}
        onResubmitSearch={() => handleSearch(query, filters, params.searchOptions)}
      />
    </div>
  );
}

/** Starts the search that the address names, once for each visit. */
function useSearchOfAddress(handleSearch: SearchContext['handleSearch']): void {
  const { pathname, search } = useLocation();
  const navigationType = useNavigationType();
  const navigate = useNavigate();
  const { params, navigation } = useSearchAddress();
  const { prefetchedResults, querySubmissionTimestamp } = navigation;

  const startSearch = useEffectEvent(() => {
    const { query, filters, searchOptions } = params;
    if (query || filters.length > 0) {
      handleSearch(query, filters, {
        ...searchOptions,
        prefetchedResults,
        // Whoever goes back has sent nothing off.
        querySubmissionTimestamp: navigationType === 'POP' ? undefined : querySubmissionTimestamp,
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
