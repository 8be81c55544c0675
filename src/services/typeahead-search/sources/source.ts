import { catchError, defer, map, type Observable, of, tap } from 'rxjs';
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { Mode, SourceId, TypeaheadConfig, TypeaheadResult } from '#typeahead/model.ts';
import type { ResultCaps } from '#typeahead/result-caps.ts';
import type { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import type { RunTracker } from '../search/run-tracker.ts';
import { trackStreamPerformance } from '../search/stream-performance.ts';
import type { StacksSnapshot } from '../stacks-snapshot.ts';

/** What a source knows of the search. */
export interface SourceContext {
  config: TypeaheadConfig;
  cache: TypeaheadCacheStore;
  /** Undefined until the user's stacks are known. */
  stacksSnapshot?: StacksSnapshot | undefined;
  caps: ResultCaps;
  /** Names this search. */
  pipelineUuid: string;
  /** The user's filters as the cloud takes them. */
  nzqFilters: readonly SearchHitFilter[];
  /** The query without the filters that are typed in it. */
  filteredQuery: string;
  typeaheadDebugger: RunTracker;
}

/**
 * Brings the rows of one kind. Each value is the whole list.
 * @param query Without blanks around it.
 */
export type SearchSource = (
  query: string,
  mode: Mode,
  context: SourceContext,
) => Observable<TypeaheadResult[]>;

export interface TypeaheadSource {
  id: SourceId;
  /** Whether it has anything to say to such a query. */
  predicate(query: string, mode: Mode, context: SourceContext): boolean;
  search: SearchSource;
}

const log = tagged('typeahead-debugger/source-debuggable');
const metrics = createMetrics('typeahead-search');

/** Says on each row who has brought it and how long that took, and measures the source. */
export function defineTypeaheadSource(id: SourceId, search: SearchSource): SearchSource {
  return (query, mode, context) => {
    const { config, typeaheadDebugger } = context;
    const rows$ = defer(() => {
      const start = performance.now();
      return search(query, mode, context).pipe(
        map((rows) => {
          const latency = performance.now() - start;
          return rows.map((row) => ({
            ...row,
            metadata: { ...row.metadata, latency, source: id },
          }));
        }),
      );
    }).pipe(
      trackStreamPerformance(({ failed, duration, emissions }) => {
        const tashen_action_surface = config.tashenActionSurface ?? 'unknown';
        const tags = { name: id, tashen_action_surface };
        const status = failed ? 'error' : 'success';
        metrics.recordCountRemote('search-source/status', 1, { ...tags, status });
        metrics.recordStatRemote('search-source/duration', duration, tags);
        metrics.recordStatRemote('search-source/result_count', emissions, tags);
      }),
    );
    if (!typeaheadDebugger.isActive()) return rows$;

    typeaheadDebugger.captureSourceStart(id);
    return rows$.pipe(
      catchError((error: unknown) => {
        log.errorLocal('Error in source run', error);
        return of<TypeaheadResult[]>([]);
      }),
      tap((rows) => typeaheadDebugger.captureSourceOutput(id, rows)),
    );
  };
}
