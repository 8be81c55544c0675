import { useCallback, useEffect, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import type { SearchFilter } from '#api/search-filter.ts';
import { buildSearchPageUrl } from '#typeahead/search-filters/search-page-url.ts';
import { getUpdateTime } from '#ui/features/results/entry.ts';
import { useResultHandlers } from '../actions/use-result-handlers.ts';
import type { PageResult } from '../driver/page-result.ts';
import { useSearchContext } from '../driver/use-search-context.ts';
import type { SortOption } from '../filters/search-filter-bar.tsx';
import { QueryNotes } from '../header/query-notes.tsx';
import { SearchFiltersHeader } from '../header/search-filters-header.tsx';
import { SearchResults } from '../list/search-results.tsx';
import * as styles from './search-results-page.css.ts';
import { useGoToSearch, useSearchAddress } from './use-search-address.ts';
import { useSearchOfAddress } from './use-search-of-address.ts';

/** Everything that was found for a query. */
export function SearchResultsPage() {
  const context = useSearchContext();
  const { query, filters, handleSearch, logTTFR } = context;
  const { params, navigation } = useSearchAddress();
  const goToSearch = useGoToSearch();
  const navigate = useNavigate();
  useSearchOfAddress(handleSearch);
  const [sortOption, setSortOption] = useState<SortOption>('most_relevant');
  const results = useMemo(
    () => sortResults(context.results, sortOption),
    [context.results, sortOption],
  );
  const hasResults = results.length > 0;
  useEffect(() => {
    if (hasResults) logTTFR();
  }, [hasResults, logTTFR]);

  const handlers = useResultHandlers({
    query,
    filters,
    results,
    querySubmissionTimestamp: navigation.querySubmissionTimestamp,
    onPersonFilter: useCallback(
      (person: SearchFilter) => {
        const others = params.filters.filter(({ type }) => type !== 'person');
        goToSearch(params.query, [...others, person], params.searchOptions);
      },
      [goToSearch, params],
    ),
  });

  return (
    <>
      <SearchFiltersHeader
        {...{ params, context, goToSearch, sortOption }}
        onSortOptionChange={setSortOption}
      />
      <div className={styles.results}>
        <QueryNotes
          {...{ params, context, goToSearch }}
          adoptQuery={(adopted) =>
            void navigate(buildSearchPageUrl(adopted, params.filters, params.searchOptions), {
              replace: true,
              state: { ...navigation, isSearched: true },
            })
          }
        />
        <SearchResults
          {...{ results, handlers }}
          query={context.annotations?.correctedQuery ?? query}
          loading={context.loading}
          error={context.error}
          activeFilters={filters}
          resetAllFilters={() => goToSearch(params.query)}
          onResubmitSearch={() => handleSearch(query, filters, params.searchOptions)}
        />
      </div>
    </>
  );
}

function sortResults(results: readonly PageResult[], option: SortOption): readonly PageResult[] {
  if (option === 'most_relevant') return results;
  return results.toSorted((a, b) => (getUpdateTime(b) ?? 0) - (getUpdateTime(a) ?? 0));
}
