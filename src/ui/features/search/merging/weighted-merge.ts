import type { SearchResultSource } from '#services/search/contract.ts';
import { type PageResult, serverScoreOf, sourceOf } from '../driver/page-result.ts';

/** How much the k-th best result of a source counts beside the k-th best of another. */
export interface MergeWeights {
  localWeight: number;
  serverTailWeight: number;
  upstreamWeight: number;
  /** The greater it is, the less the first ranks are ahead of the next. */
  rankDampeningK: number;
}

interface MergeEntry {
  result: PageResult;
  originalIndex: number;
  source: SearchResultSource;
}

/** The cloud knows best, then the apps themselves; what is on this machine is often old. */
const defaultWeights: MergeWeights = {
  localWeight: 0.8,
  serverTailWeight: 1,
  upstreamWeight: 0.9,
  rankDampeningK: 10,
};

/** Below this difference two scores say the same. */
const epsilon = 1e-6;

/** Who goes first among equals. */
const precedence: readonly SearchResultSource[] = ['server', 'upstream', 'wharl', 'local_cache'];

/** Keeps the best of the cloud's results on top and mixes all others, by their ranks in each source. */
export function weightedMerge(
  candidates: readonly PageResult[],
  pinnedCount = 0,
  weights?: MergeWeights,
): PageResult[] {
  const scored = computeMergeScores(candidates, pinnedCount, weights);
  const { rankedEntries, mergeScoreMap, pinnedServers } = scored;
  const scoreOf = ({ result }: MergeEntry) => mergeScoreMap.get(result) ?? 0;
  const others = rankedEntries
    .filter((entry) => scoreOf(entry) !== Number.POSITIVE_INFINITY)
    .sort((a, b) => {
      const difference = scoreOf(b) - scoreOf(a);
      if (Math.abs(difference) > epsilon) return difference;
      return (
        precedence.indexOf(a.source) - precedence.indexOf(b.source) ||
        a.originalIndex - b.originalIndex
      );
    });
  return [...pinnedServers, ...others.map(({ result }) => result)];
}

export function computeMergeScores(
  candidates: readonly PageResult[],
  pinnedCount = 0,
  weights = defaultWeights,
) {
  const rankedEntries = candidates.map((result, originalIndex): MergeEntry => {
    return { result, originalIndex, source: sourceOf(result) };
  });
  const from = (...sources: SearchResultSource[]) =>
    rankedEntries.filter(({ source }) => sources.includes(source)).map(({ result }) => result);
  const mergeScoreMap = new Map<PageResult, number>();
  const rank = (results: PageResult[], weight: number) => {
    for (const [index, result] of results.entries()) {
      mergeScoreMap.set(result, weight / (weights.rankDampeningK + index + 1));
    }
  };

  const servers = from('server').sort((a, b) => serverScoreOf(b) - serverScoreOf(a));
  const pinnedServers = servers.slice(0, pinnedCount);
  for (const result of pinnedServers) mergeScoreMap.set(result, Number.POSITIVE_INFINITY);
  rank(servers.slice(pinnedCount), weights.serverTailWeight);
  rank(
    from('local_cache', 'wharl').sort((a, b) => (b.score ?? 0) - (a.score ?? 0)),
    weights.localWeight,
  );
  rank(
    from('upstream').sort((a, b) => serverScoreOf(b) - serverScoreOf(a)),
    weights.upstreamWeight,
  );
  return { rankedEntries, mergeScoreMap, pinnedServers };
}
