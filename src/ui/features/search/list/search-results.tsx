import type { SearchFilter } from '#api/search-filter.ts';
import { SearchResultRow } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';

export interface SearchResultsProps {
  query: string;
  results: readonly PageResult[];
  loading: boolean;
  error: Error | null;
  activeFilters?: readonly SearchFilter[];
  onLaunch: (result: PageResult, method: 'click' | 'enter') => void;
  onResubmitSearch: () => void;
}

export function SearchResults({ query, results, activeFilters, onLaunch }: SearchResultsProps) {
  return results.map((result) => (
    <SearchResultRow
      key={result.uuid}
      result={result}
      query={query}
      activeFilters={activeFilters}
      onLaunch={(method) => onLaunch(result, method)}
    />
  ));
}
