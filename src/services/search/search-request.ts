import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import type { FoundResult, SearchOptions, SearchResultSource } from './contract.ts';
import { searchScore } from './search-score.ts';
import { measureLatencySync } from './search-telemetry.ts';

/** What is searched for, as every source gets it. */
export interface SearchQuery {
  query: string;
  filters: readonly SearchFilter[];
  options: SearchOptions;
}

/** Types of the apps that the search is narrowed to. */
export function connectorTypesOf(filters: readonly SearchFilter[]): string[] {
  return filters.flatMap((filter) =>
    filter.type === 'connector' ? [filter.parameters.connectorId] : [],
  );
}

/** Whether the cloud leaves out nothing that fits the words. Beside a picture it looks for what resembles it. */
export function isForAllDocuments({ filters, options }: SearchQuery): boolean {
  const hasPicture = options.queryImageEmbedding != null || Boolean(options.queryImageId);
  return filters.length === 0 && !hasPicture;
}

/** Says of each result where it comes from and how well it answers the query. */
export function foundIn(
  searchResultSource: SearchResultSource,
  query: string,
  results: readonly SearchResult[],
): FoundResult[] {
  return measureLatencySync('score-results', () =>
    results.map((result) => ({
      ...result,
      searchResultSource,
      score: searchScore(query, result),
    })),
  );
}
