import { type PageResult, serverScoreOf, sourceOf } from '../driver/page-result.ts';

/**
 * Sorts the cloud's results among the places that they hold already. All others stay where they are.
 * Each result says that it was ranked like this, for analytics.
 */
export function slottedMerge(candidates: readonly PageResult[]): PageResult[] {
  const best = candidates
    .filter(isFromServer)
    .sort((a, b) => serverScoreOf(b) - serverScoreOf(a))
    .values();
  return candidates.map((result) => ({
    ...(isFromServer(result) ? (best.next().value ?? result) : result),
    serpFinalRanking: 'slotted_search',
  }));
}

function isFromServer(result: PageResult): boolean {
  return sourceOf(result) === 'server';
}
