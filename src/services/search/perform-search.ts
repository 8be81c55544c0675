import {
  catchError,
  combineLatest,
  concat,
  concatMap,
  defer,
  EMPTY,
  filter,
  from,
  map,
  type Observable,
  of,
  shareReplay,
  tap,
  throwError,
  timeout,
} from 'rxjs';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { searchConfig } from '#api/search-config.ts';
import { SearchTimeoutError } from '#api/search-timeout-error.ts';
import type { QueryAnnotations } from '#services/hvk-api/contract.ts';
import {
  askForGoneDocuments,
  findGoneDocuments,
  findUnsure,
  takeFromWharl,
} from '#services/wharl/forget-gone-documents.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';
import { type AdditionalSource, searchAdditionalSources } from './additional-results.ts';
import type { FoundResult, SearchBatch } from './contract.ts';
import { growingResults } from './growing-results.ts';
import { searchLocalIndexes } from './local-index-results.ts';
import { isForAllDocuments, narrowedForOthers, type SearchQuery } from './search-request.ts';
import { log, measureLatencySync } from './search-telemetry.ts';
import { type ServerAnswer, searchServer } from './server-results.ts';
import { uniqueResults } from './unique-results.ts';
import { searchUpstream, upstreamConnections } from './upstream-results.ts';

/** Seconds without an answer of the cloud after which the search counts as failed. */
const patienceSeconds = 20;
/** Milliseconds that documents known from earlier answers wait for the cloud to say that they are still there. */
const presenceTimeLimitMs = 2000;

/** In the place of the cloud's answer when there is none. */
interface NoAnswer extends ServerAnswer {
  failure: unknown;
}

export interface SearchSurroundings {
  additionalSources: readonly AdditionalSource[];
  /** Keeps the query among the recent ones. */
  cacheQuery(query: string): void;
}

/**
 * Asks all sources at once. The cloud's answer comes first, whoever else is quicker, and sets what
 * the user sees on top; the others add to it as they answer. Only the cloud can fail a search, and what
 * the others have found comes before the failure.
 */
export function performSearch(
  search: SearchQuery,
  connections: readonly ConnectionRecord[],
  { additionalSources, cacheQuery }: SearchSurroundings,
): Observable<SearchBatch> {
  return defer(() => {
    const { query, filters, options } = search;
    const upstream = upstreamConnections(connections, filters);
    const answer$ = from(searchServer(search)).pipe(
      catchError((error: unknown) => {
        log.errorRemoteNoPii('Server search error', error);
        return throwError(() => error);
      }),
      timeout({
        each: patienceSeconds * 1000,
        with: () => throwError(() => new SearchTimeoutError(patienceSeconds)),
      }),
      catchError((failure: unknown): Observable<NoAnswer> => {
        return of({ pinned: [], others: [], blockRankedResults: [], failure });
      }),
      shareReplay(1),
    );
    const forOthers = narrowedForOthers(search);
    const others$ = combineLatest([
      growingResults(searchUpstream(upstream, forOthers), {
        timeLimitMs: searchConfig.upstreamSearchTimeout,
        warning: 'Upstream search timed out',
      }),
      growingResults(searchAdditionalSources(additionalSources, forOthers), {
        timeLimitMs: searchConfig.additionalSourcesSearchTimeout,
        warning: 'Additional sources search timed out',
      }),
      ...searchLocalIndexes(forOthers, (results) =>
        answer$.pipe(concatMap((answer) => withoutGone(results, answer, search))),
      ),
    ]);
    const batches$ = others$.pipe(
      // What comes earlier than the cloud's answer waits for it, in order.
      concatMap((others) =>
        answer$.pipe(
          map((answer) => ({
            answer,
            others: ofAskedMatch(ofAskedKind(others.flat(), answer), search),
          })),
        ),
      ),
      filter(({ answer, others }) => !('failure' in answer) || others.length > 0),
      map(
        ({ answer, others }): SearchBatch => ({
          results: uniqueResults([...answer.pinned, ...answer.others, ...others]),
          localMixinPosition: answer.pinned.length,
          annotations: answer.annotations,
          blockRankedResults: answer.blockRankedResults,
          upstreamConnectorCount: upstream.length,
        }),
      ),
    );
    const failure$ = answer$.pipe(
      concatMap((answer) => ('failure' in answer ? throwError(() => answer.failure) : EMPTY)),
    );
    return concat(batches$, failure$).pipe(
      tap({
        next: () =>
          measureLatencySync('cache-results', () => {
            if (!options.shouldSkipCache) cacheQuery(query);
          }),
        error: (error: unknown) => log.errorRemoteNoPii('Search error', error),
      }),
    );
  });
}

/** The index of this machine learns only by a search what was deleted, or taken from the user. */
function withoutGone(
  results: readonly FoundResult[],
  answer: ServerAnswer | NoAnswer,
  search: SearchQuery,
): Observable<readonly FoundResult[]> {
  if ('failure' in answer) return of(results);
  const found = [...answer.pinned, ...answer.others];
  const isNarrowed = !isForAllDocuments(search) || answer.annotations?.detectedFilters.length;
  const gone = isNarrowed ? [] : findGoneDocuments(search.query, results, found);
  const rest = results.filter((result) => !gone.includes(result));
  const asked = askForGoneDocuments(findUnsure(rest, found));
  const allGone = asked.then((alsoGone) => [...gone, ...alsoGone]);
  takeFromWharl(allGone, log);
  return from(asked).pipe(
    map((alsoGone) => rest.filter((result) => !alsoGone.includes(result))),
    timeout(presenceTimeLimitMs),
    catchError((error: unknown) => {
      log.warnRemoteNoPii('Documents known here are shown unasked', error);
      return of(rest);
    }),
  );
}

/**
 * Only the cloud understands that "slides from Maya" asks for presentations of one person, and then the user
 * is told that the search is narrowed to them. The others know nothing of it.
 */
function ofAskedKind(results: readonly FoundResult[], { annotations }: ServerAnswer) {
  const detected = annotations?.detectedFilters ?? [];
  return results.filter((result) =>
    detected.every(({ filterType }) =>
      detected.some((other) => other.filterType === filterType && fits(result, other)),
    ),
  );
}

type DetectedFilter = QueryAnnotations['detectedFilters'][number];

function fits(result: FoundResult, { filterType, filterValue }: DetectedFilter): boolean {
  const isNamed = (names: readonly (string | undefined)[]) =>
    names.some((name) => name && foldText(name) === foldText(filterValue));
  const { fileTypeInfo, logicalType, connectorInfo, creator, lastModifier, sender } = result;
  switch (filterType) {
    case 'nlp_filter_type_file_type':
      return !fileTypeInfo || isNamed([fileTypeInfo.id, logicalType]);
    case 'nlp_filter_type_connector': {
      const { connectorId, connectorType: type, displayName } = connectorInfo;
      return isNamed([
        connectorId,
        typeof type === 'object' ? type['.tag'] : `${type}`,
        displayName,
      ]);
    }
    case 'nlp_filter_type_person':
      return isNamed(
        [creator, lastModifier, sender].flatMap((person) => [person?.displayName, person?.email]),
      );
    default:
      // Such as "last week": the cloud doesn't say which days it takes that for.
      return true;
  }
}

/**
 * Pictures and films can be searched for by their looks, by the words in them or by their names. The others
 * know only the names, and don't say where they have found the words.
 */
function ofAskedMatch(results: readonly FoundResult[], { query, options }: SearchQuery) {
  const { multimediaSearchMode: mode = 'All' } = options;
  if (mode === 'All') return results;
  if (mode !== 'Filename') return [];
  const words = foldText(query).split(/\s+/);
  return results.filter(({ title }) => words.some((word) => foldText(title).includes(word)));
}
