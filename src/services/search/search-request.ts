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

/** Whether the cloud leaves out nothing that fits the words. */
export function isForAllDocuments(search: SearchQuery): boolean {
  return search.filters.length === 0 && !isByPicture(search);
}

/** Only the cloud can tell what resembles a picture. The others add pictures that fit the words. */
export function narrowedForOthers(search: SearchQuery): SearchQuery {
  const { filters } = search;
  if (!isByPicture(search) || filters.some(({ type }) => type === 'contentType')) return search;
  const images: SearchFilter = {
    id: 'image',
    type: 'contentType',
    parameters: { key: 'image' },
  };
  return { ...search, filters: [...filters, images] };
}

function isByPicture({ options }: SearchQuery): boolean {
  return options.queryImageEmbedding != null || Boolean(options.queryImageId);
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
