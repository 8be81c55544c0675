/*
 * Searches a single connection through the cloud and gives its hits in the same form as the main
 * search. Filters that the app can't apply either stop the search before any call or are left out
 * of the request. Scores come beside the hits, keyed by their id, and are joined to them after the
 * mapping.
 */
import { requestIdHeader } from '#api/route.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { toSearchHitFilters } from '#api/search-hit-filters.ts';
import type { SearchResult } from '#api/search-result.ts';
import type { UpstreamConnection } from '../contract.ts';
import { callRoute } from '../route-calls.ts';
import { mapEntries } from './map-search-result.ts';

/** Searches one connected app directly. */
export async function fetchUpstreamResults(
  query: string,
  connection: UpstreamConnection,
  filters: readonly SearchFilter[],
  signal: AbortSignal,
): Promise<SearchResult[]> {
  const connectionId = connection.id_attributes?.id;
  // The apps can't narrow their search to these, and results of other kinds would surprise.
  const isRefused = filters.some(({ type }) => type === 'contentType' || type === 'channel');
  // An empty list here means that nothing was asked, and the cloud isn't called.
  if (!connectionId || isRefused) return [];
  const request = {
    query,
    connection_id: connectionId,
    filters: toSearchHitFilters(
      filters.filter(({ type }) => type === 'person' || type === 'lastUpdated'),
      { isChannelFilterAllowed: false },
    ),
  };
  const { result, headers } = await callRoute('nzqUpstream', request, { signal });
  const scores = result.upstream_scores ?? {};
  return mapEntries(result.results, '', headers[requestIdHeader] ?? '').map((hit) => {
    const score = scores[hit.uuid];
    // A missing or non-finite score leaves the hit with the relevance score that the mapper gave
    // it.
    return Number.isFinite(score) ? { ...hit, relevanceScore: Number(score) } : hit;
  });
}
