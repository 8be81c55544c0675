import { catchError, defer, map, type Observable, of, switchMap, take } from 'rxjs';
import type { SearchResult } from '#api/search-result.ts';
import { get } from '#mesh/services.ts';
import { searchTabs } from '#services/extension-tab-ingestion/search-tabs.ts';
import type { FoundResult, SearchResultSource } from './contract.ts';
import { growingResults } from './growing-results.ts';
import { foundIn, type SearchQuery } from './search-request.ts';
import { log } from './search-telemetry.ts';

/** Milliseconds. What is on this machine answers quickly or isn't there. */
const timeLimitMs = 1000;

/**
 * What the indexes on this machine find: open tabs, visited pages, and documents by their meaning.
 *
 * @param leaveOutGone takes out the documents that the cloud has had and no longer has.
 */
export function searchLocalIndexes(
  { query, filters }: SearchQuery,
  leaveOutGone: (results: readonly FoundResult[]) => Observable<readonly FoundResult[]>,
): Observable<readonly FoundResult[]>[] {
  const search = (
    source: SearchResultSource,
    results$: Observable<SearchResult[]>,
    texts: { failure: string; warning: string },
  ) => {
    const found$ = results$.pipe(
      take(1),
      map((results) => foundIn(source, query, results)),
      catchError((error: unknown) => {
        log.errorRemoteNoPii(texts.failure, error);
        return of([]);
      }),
    );
    return growingResults([found$], { timeLimitMs, warning: texts.warning });
  };

  const localTexts = {
    failure: 'Error fetching local search results',
    warning: 'Local search index search timed out',
  };
  return [
    search(
      'local_cache',
      defer(() => searchTabs(query, { filters })),
      localTexts,
    ),
    search(
      'local_cache',
      get('pelloc-local-search').searchLocalIndex(query, { filters }),
      localTexts,
    ),
    search('wharl', get('wharl').searchWharl(query, { filters }), {
      failure: 'Error fetching Wharl results',
      warning: 'Wharl search timed out',
    }).pipe(switchMap((results) => (results.length > 0 ? leaveOutGone(results) : of(results)))),
  ];
}
