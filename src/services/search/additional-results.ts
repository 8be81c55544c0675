/*
 * Asks the sources that the filters leave in and marks what they find as 'local_cache'. The
 * sources are chosen first; then each is searched on its own, and a failure becomes an empty list,
 * so that one broken source doesn't end the stream into which the caller merges them.
 */
import { from, type Observable } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import type { FoundResult } from './contract.ts';
import { connectorTypesOf, foundIn, type SearchQuery } from './search-request.ts';
import { log } from './search-telemetry.ts';

/** A source that the cloud doesn't know. */
export interface AdditionalSource {
  connectorId: string;
  /** The type by which filters name it. */
  connectorType?: string;
  /**
   * May reject: searchSource logs that and goes on with no results.
   */
  search(query: string, filters: readonly SearchFilter[]): Promise<SearchResult[]>;
}

/** What those sources find that the filters concern. None fails. */
export function searchAdditionalSources(
  sources: readonly AdditionalSource[],
  search: SearchQuery,
): Observable<FoundResult[]>[] {
  const { filters, options } = search;
  // None of them knows people.
  if (filters.some(({ type }) => type === 'person')) return [];
  const wantedTypes = connectorTypesOf(filters);
  // Each chosen source is asked at once, not on subscription, because from() gets a promise that
  // is already running.
  return sources
    .filter(({ connectorId, connectorType = '' }) => {
      const isForFiles = connectorId === localConnectorInfos.localFile.connectorId;
      // Only an explicit false leaves the files out; an option that isn't set keeps them.
      if (isForFiles && options.isLocalFilesEnabled === false) return false;
      // Without wanted types every source fits. One that names no type is compared as an empty
      // string.
      return wantedTypes.length === 0 || wantedTypes.includes(connectorType);
    })
    .map((source) => from(searchSource(source, search)));
}

async function searchSource(
  source: AdditionalSource,
  { query, filters }: SearchQuery,
): Promise<FoundResult[]> {
  const start = performance.now();
  try {
    // Awaited inside the try block, as a returned promise would reject past the catch.
    const results = await source.search(query, filters);
    // Taken once, before the results are converted, so all results of one answer carry the same
    // latency.
    const latency = performance.now() - start;
    return foundIn('local_cache', query, results).map((result) => ({ ...result, latency }));
  } catch (error) {
    const { message } = ensureErrorObject(error);
    const text = `Error fetching additional source results for ${source.connectorType}`;
    log.errorRemoteNoPii(text, message);
    return [];
  }
}
