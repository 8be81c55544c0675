/*
 * Asks the cloud and prepares its answer for mixing with what others find. A search for apps that
 * only this machine knows gets an empty answer without a request. Otherwise the times are
 * corrected first, so that what is remembered in wharl and what is returned agree, and then the
 * results are split into pinned ones with a fixed score and others that are measured against the
 * query. A failed request isn't caught here: the promise rejects.
 */
import { searchConfig } from '#api/search-config.ts';
import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import type { QueryAnnotations } from '#services/hvk-api/contract.ts';
import { rememberInWharl } from '#services/wharl/remember-in-wharl.ts';
import {
  browserHistoryConnectorId,
  localFileConnectorId,
} from '#typeahead/search-filters/filter-options.ts';
import type { FoundResult } from './contract.ts';
import { withProviderTime } from './provider-time.ts';
import { connectorTypesOf, foundIn, type SearchQuery } from './search-request.ts';
import { log } from './search-telemetry.ts';

/** Apps of which only this machine knows. */
const ownTypes: ReadonlySet<string> = new Set([localFileConnectorId, browserHistoryConnectorId]);

/** What the cloud found. */
export interface ServerAnswer {
  /** Results that come first and keep their places. */
  pinned: FoundResult[];
  /**
   * The remaining results in the cloud's order, with scores from searchScore.
   */
  others: FoundResult[];
  /**
   * These get a source and a corrected time, but no score or latency here.
   */
  blockRankedResults: FoundResult[];
  annotations?: QueryAnnotations | undefined;
}

export async function searchServer(search: SearchQuery): Promise<ServerAnswer> {
  const { query, filters, options } = search;
  const wantedTypes = connectorTypesOf(filters);
  // The check of the length matters: every() is true for an empty list, so without it a search
  // with no connector filter would never reach the cloud.
  const isForThisMachine = wantedTypes.length > 0 && wantedTypes.every((it) => ownTypes.has(it));
  if (isForThisMachine) return { pinned: [], others: [], blockRankedResults: [] };

  const start = performance.now();
  const answer = await getp('hvk-api').fetchSearchResults(
    query,
    filters,
    options.disableSpellCorrection,
    options.messagesVerticalEnabled,
    options.multimediaVerticalEnabled,
    options.searchBlockRankingEnabled,
    options.disableNlpQueryUnderstanding,
    options.queryImageEmbedding,
    options.queryImageId,
    options.multimediaSearchMode,
  );
  const latency = performance.now() - start;
  const results = answer.results.map(withProviderTime);
  rememberInWharl(results, log);
  const { pinned, others } = pinResults(results, options.localMixinThreshold);
  return {
    pinned: pinned.map((result) => ({
      ...result,
      searchResultSource: 'server',
      score: searchConfig.pinnedServerResultScore,
      latency,
    })),
    others: foundIn('server', query, others).map((result) => ({ ...result, latency })),
    blockRankedResults: answer.blockRankedResults.map((result) => ({
      ...withProviderTime(result),
      searchResultSource: 'server',
    })),
    annotations: answer.annotations,
  };
}

/** Parts the results that are relevant enough or, without a threshold, the first ones from the others. */
function pinResults(results: readonly SearchResult[], threshold: number | undefined) {
  const { defaultLocalMixinPosition, maxPinnedResults } = searchConfig;
  // A threshold of 0 counts as none, too.
  if (!threshold) {
    return {
      pinned: results.slice(0, defaultLocalMixinPosition),
      others: results.slice(defaultLocalMixinPosition),
    };
  }
  // Takes the first that are relevant enough, in the cloud's order, not the most relevant ones.
  const pinned = results
    .filter(({ relevanceScore }) => relevanceScore >= threshold)
    .slice(0, maxPinnedResults);
  // Compares the objects themselves, which filter and slice pass on uncopied. Relevant results
  // beyond the maximum end up here, so none is lost.
  return { pinned, others: results.filter((result) => !pinned.includes(result)) };
}
