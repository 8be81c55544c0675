/*
 * Turns typed text into a stream of ranked rows. On subscription it builds a context, picks the
 * sources whose predicate accepts the query and hands them to `runSources`, whose values are
 * cumulative lists of emissions. Each list is ranked anew, with the rows shown last as one of the
 * inputs; a ranking that changes nothing is dropped, and the others go out stamped with the
 * search's `pipelineUuid`. The shown rows, the cloud failure and the tracker belong to one
 * subscription and link these steps.
 */
import { defer, filter, map, type Observable } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import { toSearchHitFilters } from '#api/search-hit-filters.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type {
  CloudFailure,
  Mode,
  SourceId,
  TypeaheadConfig,
  TypeaheadResult,
  TypeaheadSearchEmission,
} from '#typeahead/model.ts';
import { rankRows } from '#typeahead/ranking/rank-rows.ts';
import { getTypeaheadResultCaps } from '#typeahead/result-caps.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import { defaultTypeaheadConfig } from '#typeahead/typeahead-config.ts';
import type { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import type { SourceContext, TypeaheadSource } from '../sources/source.ts';
import type { StacksSnapshot } from '../stacks-snapshot.ts';
import { runSources, type SourceEmission } from './run-sources.ts';
import { RunTracker } from './run-tracker.ts';
import { trackStreamPerformance } from './stream-performance.ts';

const metrics = createMetrics('typeahead-search');

/** What the service has for its searches. */
export interface SearchSurroundings {
  cache: TypeaheadCacheStore;
  sources: readonly TypeaheadSource[];
  stacksSnapshot: StacksSnapshot | undefined;
}

/** One search, from the typed text to the rows that are shown for it. */
export function runSearch(
  typed: string,
  mode: Mode,
  filters: readonly SearchFilter[],
  givenConfig: Partial<TypeaheadConfig>,
  { sources, ...surroundings }: SearchSurroundings,
): Observable<TypeaheadSearchEmission> {
  // Each subscription gets its own id, tracker and shown rows. Were they shared, a second
  // subscriber could miss its first rows, as they would equal what the first one had been shown.
  return defer(() => {
    const query = typed.trim();
    // A key that is given as undefined still replaces its default, because spreading copies it.
    const config = { ...defaultTypeaheadConfig, ...givenConfig };
    const pipelineUuid = crypto.randomUUID();
    const tracker = new RunTracker(pipelineUuid, config.debuggerOptions?.isActive);
    const caps = getTypeaheadResultCaps(query, mode, config);
    const context: SourceContext = {
      ...surroundings,
      config,
      caps,
      pipelineUuid,
      nzqFilters: toSearchHitFilters(filters, { isChannelFilterAllowed: false }),
      filteredQuery: stripOperatorTokens(query),
      typeaheadDebugger: tracker,
    };
    const chosen = sources.filter(({ predicate }) => predicate(query, mode, context));
    const asksCloud = chosen.some(({ id }) => id === 'search-results');
    const surface = { tashen_action_surface: config.tashenActionSurface ?? 'unknown' };
    const emittedSources = new Set<SourceId>();
    // Undefined until a first ranking goes out. An empty array here would equal an empty first
    // ranking, which would then be dropped, and the rows of the query before would stay.
    let shown: TypeaheadResult[] | undefined;

    // Written by `rank` and read by the two steps after it. That works because one value passes
    // through all of them before the next one starts.
    let cloudFailure: CloudFailure | undefined;
    const rank = (emissions: readonly SourceEmission[]): TypeaheadResult[] => {
      tracker.startRun();
      for (const { sourceId } of emissions) {
        // The list repeats earlier emissions, so without the set a source would be noted again in
        // each later run.
        if (!emittedSources.has(sourceId)) tracker.captureStageEmittedSource(sourceId);
        emittedSources.add(sourceId);
      }
      cloudFailure = failureOfCloud(emissions);
      // With no cloud source chosen there is no answer to wait for, so this holds from the first
      // ranking on.
      const hasCloudAnswered = !asksCloud || emissions.some(isEndOfCloud);
      const ranking = { query, mode, config, caps, hasCloudAnswered, shown: shown ?? [] };
      const rows = rankRows(
        emissions.flatMap(({ results }) => results),
        ranking,
        tracker.isActive() ? (...stage) => tracker.captureStage(...stage) : undefined,
      );
      tracker.endRun();
      return rows;
    };

    return runSources(chosen, query, mode, context).pipe(
      trackStreamPerformance(({ duration }) => {
        if (tracker.isActive()) return;
        metrics.recordStatRemote('search/sources', duration, { name: 'sources', ...surface });
      }),
      map(rank),
      filter((rows) => {
        // A cloud failure goes out even with unchanged rows, since it travels in the same value as
        // they do.
        const isNews =
          tracker.isActive() || !shown || cloudFailure !== undefined || !areSameRows(shown, rows);
        if (isNews) shown = rows;
        return isNews;
      }),
      map((rows) => ({
        effectiveQuery: query,
        results: rows.map((row) => ({ ...row, pipelineUuid })),
        ...(cloudFailure && { cloudFailure }),
        debuggerSummary: tracker.getSummary(),
      })),
      trackStreamPerformance(({ failed, first, duration }) => {
        if (tracker.isActive() || !query) return;
        // `first` is -1 when no value came through, and that must not be recorded as a time.
        if (first >= 0) metrics.recordStatRemote('search/ttfr', first, surface);
        metrics.recordStatRemote('search/duration', duration, surface);
        const status = failed ? 'error' : 'success';
        metrics.recordCountRemote('search/status', 1, { ...surface, status });
      }),
    );
  });
}

/** A source that fails brings nothing, not even the row that tells of its end. */
function isEndOfCloud({ sourceId, results }: SourceEmission): boolean {
  const hasEnd = results.some(({ type }) => type === 'loading-completion');
  return sourceId === 'search-results' && (results.length === 0 || hasEnd);
}

function failureOfCloud(emissions: readonly SourceEmission[]): CloudFailure | undefined {
  for (const row of emissions.flatMap(({ results }) => results)) {
    if (row.type !== 'loading-completion' || row.result.terminalStatus === 'success') continue;
    return row.result.isUnreachable ? 'unreachable' : 'failed';
  }
  return undefined;
}

/** Most answers change nothing that is seen. */
function areSameRows(a: readonly TypeaheadResult[], b: readonly TypeaheadResult[]): boolean {
  return (
    a.length === b.length &&
    a.every((row, place) => {
      // `result` is compared by identity: a source that builds an equal object anew makes its row
      // count as changed. Order matters too, as rows are compared place by place.
      const other = b[place];
      return (
        row.uuid === other?.uuid && row.sectionId === other.sectionId && row.result === other.result
      );
    })
  );
}
