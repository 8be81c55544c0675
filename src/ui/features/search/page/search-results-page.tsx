import { useEffect, useEffectEvent } from 'react';
import { useLocation, useNavigate, useNavigationType } from 'react-router';
import {
  type SearchContext,
  searchDriver,
  useSearchContext,
} from '../driver/use-search-context.ts';
import { SearchResults } from '../list/search-results.tsx';
import { openResult } from './open-result.ts';
import * as styles from './search-results-page.css.ts';
import { useSearchAddress } from './use-search-address.ts';

/** Everything that was found for a query. */
export function SearchResultsPage() {
  const context = useSearchContext();
  useSearchOfAddress(context.handleSearch);
  return (
    <div className={styles.page}>
      <SearchResults
        query={context.query}
        results={context.results}
        loading={context.loading}
        error={context.error}
        activeFilters={context.filters}
        onLaunch={(result) => void openResult(result)}
        onResubmitSearch={() => context.handleSearch(context.query, context.filters)}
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
