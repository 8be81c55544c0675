/*
 * Asks the cloud for results and turns its answer into rows that keep the cloud's score, closed by
 * a row that tells how the request ended. While it waits, up to three rows from former answers to
 * an unfiltered query can be shown first. Each unfiltered answer in turn updates those former
 * answers, which all searches share through recentAnswers. The debounce, the time limit and the
 * cancelling of an outdated query come from defineLiveSource.
 */
import { concat, map, type Observable, of, tap } from 'rxjs';
import { text } from '#api/readers/fields.ts';
import type { RouteResult } from '#api/route-table.ts';
import type { SearchResult } from '#api/search-result.ts';
import { isRecord } from '#mesh/is-record.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { mapEntries } from '#services/hvk-api/search/map-search-result.ts';
import { findGoneDocuments, forgetGoneDocuments } from '#services/wharl/forget-gone-documents.ts';
import { rememberInWharl } from '#services/wharl/remember-in-wharl.ts';
import { twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { LiveEndPayload, Mode, TypeaheadResult } from '#typeahead/model.ts';
import { compareScores } from '#typeahead/ranking/order-rows.ts';
import { emptyScoringComponents } from '#typeahead/scoring/score-result.ts';
import { getTypeaheadSection } from '#typeahead/sections.ts';
import { isOffered } from '../offered-services.ts';
import { RecentAnswers } from '../search/recent-answers.ts';
import { defineLiveSource } from './live-source.ts';
import { defineTypeaheadSource, type SourceContext } from './source.ts';

/** Milliseconds until the cloud is asked: whoever types on asks for something else. */
const delayMs = 300;
/**
 * Counted from the start of the request, after the delay: an unanswered search ends about 300 +
 * 9500 = 9800 milliseconds after it was begun.
 */
const timeLimitMs = 9500;
const mostRows = 50;
/** Rows for former answers: the rest of the places is for what the cloud finds now. */
const mostRecentRows = 3;

const log = tagged('search-results-source');
const metrics = createMetrics('typeahead-search');
/**
 * One runner for the whole module, because it holds the running search of each surface and cancels
 * it when the query changes.
 */
const runLive = defineLiveSource('search-results');

type Answer = RouteResult<'nzqSearch'>;

/** Former answers of the cloud, shown at once while it is asked anew. */
export const recentAnswers = new RecentAnswers<ScoredResult>();

/** What the cloud finds in all connected apps. The last row tells how that ended. */
export const searchInCloud = defineTypeaheadSource('search-results', (query, mode, context) => {
  const { filteredQuery, nzqFilters } = context;
  // A filtered answer lacks documents that still exist, so it must not decide what is gone, nor
  // stand in later for the plain query.
  const isUnfiltered = nzqFilters.length === 0;
  // Serves former and new answers alike. The debugger sees the rows sorted but before the cut to
  // 50.
  const toRows = (results: readonly ScoredResult[]) => {
    const rows = results
      .filter((result) => !isLeftOut(result, context))
      .map((result) => toRow(result, mode, query, context))
      .sort(compareScores);
    context.typeaheadDebugger.captureSourceAllResults('search-results', rows);
    return rows.slice(0, mostRows);
  };
  // Calling this already cancels a search for another query on the same surface; the request
  // itself waits until somebody subscribes.
  const answer$ = runLive<Answer>(query, context, {
    fetch: () => fetchAnswer(context),
    toRows(answer) {
      const results = toResults(answer);
      if (isOffered('wharl')) {
        rememberInWharl(results, log);
        if (isUnfiltered) forgetGoneDocuments(filteredQuery, results, log);
      }
      if (isUnfiltered) {
        // The former answers are read and pruned before the new ones are stored. The other way
        // round, the new results would be compared with themselves and nothing would look gone.
        const known = recentAnswers.recall(filteredQuery);
        recentAnswers.forget(findGoneDocuments(filteredQuery, known, results));
        recentAnswers.remember(filteredQuery, results);
      }
      return toRows(results);
    },
    // An error that carries a status, such as { status: 403 }, came from a cloud that could be
    // reached. One without it counts as unreachable; a timeout doesn't.
    build(status, rows = [], error = undefined) {
      log.debug('Emitting', rows.length, 'results after', status);
      // Who refuses has a status for it.
      const isUnreachable = status === 'error' && !(isRecord(error) && 'status' in error);
      // The end row is added after sorting and cutting, so it stays last, and a full answer has 51
      // rows. After a timeout or an error it stands alone.
      return [...rows, endRow({ terminalStatus: status, isUnreachable }, mode, query, context)];
    },
    timeoutMs: timeLimitMs,
    debounceMs: delayMs,
  });
  // Tests a former result by its title against what is typed now, as a list of one candidate.
  const fits = (result: ScoredResult) => {
    const candidate = { searchableStrings: [result.title], originalResult: result };
    return twoStageMatch(filteredQuery, [candidate]).length > 0;
  };
  const recent = isUnfiltered ? recentAnswers.recall(filteredQuery, fits) : [];
  if (recent.length === 0) return answer$;
  // toRows has sorted them, so the best three stay. They bring no end row: that comes only with
  // the live answer, which follows in a second emission.
  return concat(of(toRows(recent).slice(0, mostRecentRows)), answer$);
});

/** Ends the request when nobody waits for it any more. */
function fetchAnswer({ config, filteredQuery, nzqFilters }: SourceContext): Observable<Answer> {
  // Runs after the debounce, so the measured duration leaves out those 300 milliseconds.
  const start = performance.now();
  // Called for an answer or an error only. A request that is cancelled or times out is
  // unsubscribed first and leaves no count.
  const report = (status: 'success' | 'error') => {
    const tags = { status, tashen_action_surface: config.tashenActionSurface ?? 'unknown' };
    metrics.recordCountRemote('live-search-api/status', 1, tags);
    metrics.recordStatRemote('live-search-api/duration', performance.now() - start, tags);
  };
  return get('hvk-api')
    .callApiV2('nzqSearch', {
      query_text: filteredQuery,
      filters: [...nzqFilters],
      query_options: {
        disable_spell_correction: true,
        purpose: { '.tag': 'purpose_typeahead' },
      },
      search_vertical: { '.tag': 'default_search_vertical' },
      client_context: { client_id: { '.tag': 'client_id_vesk' } },
    })
    .pipe(
      // As a stream the method can't tell the answers of its routes apart.
      map((answer) => answer as Answer),
      tap({ next: () => report('success'), error: () => report('error') }),
    );
}

function toResults({ results, search_request_id: requestId }: Answer): ScoredResult[] {
  // The cloud's relevance becomes the score here, before the results are stored, so former answers
  // keep it when they are shown again.
  return mapEntries(results, text(requestId) ?? '', '').map((result) => ({
    ...result,
    score: result.relevanceScore,
  }));
}

type ScoredResult = SearchResult & { score: number };

/** Leaves out what nobody could open, and stacks where they have a place of their own. */
function isLeftOut({ url, brandedType }: ScoredResult, { config }: SourceContext): boolean {
  const isStackPage = brandedType === 'VeskStacksPage';
  // A result without an address is dropped in any case, a stack page only while the improvements
  // are enabled.
  return !url || (config.isTypeaheadQ2ImprovementsEnabled && isStackPage);
}

/** The cloud has compared them by more than their titles: its score is theirs. */
function toRow(
  result: ScoredResult,
  mode: Mode,
  query: string,
  { config, pipelineUuid }: SourceContext,
): TypeaheadResult {
  const { score } = result;
  // With both weights at 1 the weighted score equals the plain one: a relevance of 0.8 stays 0.8.
  // The local scoring by query is not applied.
  const serverScore = {
    unweightedScore: score,
    weightedScore: score,
    configuredWeight: 1,
    appliedWeight: 1,
  };
  return {
    type: 'search-result',
    uuid: result.uuid,
    result,
    sectionId: getTypeaheadSection('search-result', mode, query, config),
    pipelineUuid,
    score,
    scoringNotes: {
      pinned: false,
      scoringComponents: { ...emptyScoringComponents(), serverScore },
    },
    sectionScore: 0,
  };
}

function endRow(
  end: Pick<LiveEndPayload, 'terminalStatus' | 'isUnreachable'>,
  mode: Mode,
  query: string,
  { config, pipelineUuid }: SourceContext,
): TypeaheadResult {
  // Each end gets an id of its own inside the payload, while the row takes the id of the pipeline
  // and so keeps it for the whole search.
  const uuid = crypto.randomUUID();
  return {
    type: 'loading-completion',
    uuid: pipelineUuid,
    result: { uuid, proxyType: 'search-result', ...end },
    sectionId: getTypeaheadSection('search-result', mode, query, config),
    pipelineUuid,
    score: 0,
    scoringNotes: { pinned: false, scoringComponents: emptyScoringComponents() },
    sectionScore: 0,
  };
}
