import { isRecord } from '#mesh/is-record.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import type { PageResult } from '../driver/page-result.ts';
import { slottedMerge } from './slotted-merge.ts';
import { type MergeWeights, weightedMerge } from './weighted-merge.ts';

export interface MergeOptions {
  /** The flag of the experiment: weights, or on for the slots. */
  slottedMergeWeightsConfig: FeatureValue;
  /** The cloud has found nothing, so that there are no slots. */
  isNuxRanking: boolean;
  /** How many of the cloud's results stay on top. */
  pinnedCount: number;
}

/** Puts what all sources have found into one order. */
export function mergeSearchResults(
  candidates: readonly PageResult[],
  { slottedMergeWeightsConfig: config, isNuxRanking, pinnedCount }: MergeOptions,
): PageResult[] {
  if (isFeatureOn(config) && !isNuxRanking) return slottedMerge(candidates);
  return weightedMerge(candidates, pinnedCount, isMergeWeights(config) ? config : undefined);
}

const weightNames = ['localWeight', 'serverTailWeight', 'upstreamWeight', 'rankDampeningK'];

function isMergeWeights(config: unknown): config is MergeWeights {
  return isRecord(config) && weightNames.every((name) => Number.isFinite(config[name]));
}
