import type { ScoringComponentKey } from '../model.ts';

/** How much each component counts. Only their proportions matter. */
export type ScoringWeights = Readonly<Record<ScoringComponentKey, number>>;

/** Queries by their length. */
export type QueryLengthBucket = 'empty' | 'short' | 'medium' | 'long';

/** Weights for queries of some lengths only. */
export type OptimizedWeights = Readonly<Partial<Record<QueryLengthBucket, ScoringWeights>>>;

export const zeroWeights: ScoringWeights = {
  titleMatchScore: 0,
  lastClickedScore: 0,
  frequentlyClickedScore: 0,
  lastBrowserViewedScore: 0,
  frequentlyBrowserViewedScore: 0,
  fileTypeScore: 0,
  serverScore: 0,
};

/**
 * The weights of this process. They stay as they are unless it follows the feature flags, as the
 * typeahead's service does.
 */
const current: { universal: ScoringWeights; optimized: OptimizedWeights | undefined } = {
  universal: { ...zeroWeights, titleMatchScore: 100 },
  optimized: undefined,
};

/** @param queryLength in characters. */
export function getScoringWeights(queryLength: number): ScoringWeights {
  return current.optimized?.[bucketOf(queryLength)] ?? current.universal;
}

export function getWeightSets(): Readonly<typeof current> {
  return current;
}

export function setWeightSets(sets: Partial<typeof current>): void {
  Object.assign(current, sets);
}

function bucketOf(queryLength: number): QueryLengthBucket {
  if (queryLength === 0) return 'empty';
  if (queryLength <= 2) return 'short';
  return queryLength <= 5 ? 'medium' : 'long';
}
