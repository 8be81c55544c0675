/*
 * Reads scoring weights from feature flags and puts them into the shared weight sets when they
 * differ from what is there. The universal set and the optimized sets, one for each bucket, are
 * handled one after the other. Values are checked component by component, and what can't be used
 * is logged or left out instead of thrown.
 */
import { isDeepStrictEqual } from 'node:util';
import { isRecord } from '#mesh/is-record.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SCORING_COMPONENT_KEYS } from '#typeahead/model.ts';
import {
  getWeightSets,
  type OptimizedWeights,
  type ScoringWeights,
  setWeightSets,
  zeroWeights,
} from '#typeahead/scoring/scoring-weights.ts';

export const weightSyncIntervalMs = 5 * 60_000;

const log = tagged('typeahead/weights');
const buckets = ['empty', 'short', 'medium', 'long'] as const;

/** Takes over what the feature flags say of the scores. What they say wrongly changes nothing. */
export async function syncWeights(): Promise<void> {
  const universal = readWeights(
    await getCachedOrFetchFeatureValue('vesk_typeahead_weights'),
    'vesk_typeahead_weights',
  );
  // Each read builds a new object, so the contents are compared. An unusable flag gives undefined
  // and leaves the present universal weights in force.
  if (universal && !isDeepStrictEqual(universal, getWeightSets().universal)) {
    log.debug('[updateWeights] Weights changed');
    setWeightSets({ universal });
  }
  const optimized = await fetchOptimizedWeights();
  // Undefined is taken over here, unlike above: when the flag is switched off or holds nothing
  // usable, the optimized sets go away.
  if (!isDeepStrictEqual(optimized, getWeightSets().optimized)) {
    log.debug('[updateWeights] Optimized weights changed');
    setWeightSets({ optimized });
  }
}

async function fetchOptimizedWeights(): Promise<OptimizedWeights | undefined> {
  const flag = 'vesk_2026_04_14_typeahead_q2_improvements_v1';
  if ((await getCachedOrFetchFeatureValue(flag)) !== 'V1') return undefined;
  const name = 'vesk_2026_04_07_typeahead_optimized_weights';
  const value = await getCachedOrFetchFeatureValue(name);
  if (value == null) return undefined;
  if (!isRecord(value)) {
    log.warnRemoteNoPii(`[updateWeights] ${name} is not a JSON object`);
    return undefined;
  }
  const sets = buckets.flatMap((bucket) => {
    // A bucket that is missing or isn't an object gives false and is dropped without a warning.
    // From `{ short: { serverScore: 1 }, long: {} }` only `short` remains.
    const weights = isRecord(value[bucket]) && readWeights(value[bucket], `${name}.${bucket}`);
    return weights ? [[bucket, weights] as const] : [];
  });
  return sets.length > 0 ? Object.fromEntries(sets) : undefined;
}

/** Undefined unless it has a number for at least one component. */
function readWeights(value: unknown, name: string): ScoringWeights | undefined {
  if (!isRecord(value)) {
    const problem = value == null ? 'has no value' : 'is not a JSON object';
    log.warnRemoteNoPii(`[updateWeights] ${name} ${problem}`);
    return undefined;
  }
  // Numbers written as strings aren't converted: '20' counts as missing.
  const valid = SCORING_COMPONENT_KEYS.filter((key) => typeof value[key] === 'number');
  const missing = SCORING_COMPONENT_KEYS.filter((key) => !valid.includes(key));
  if (missing.length > 0) {
    const text = `[updateWeights] ${name} lacks these keys, which count 0`;
    log.warnRemoteNoPii(text, missing.join(', '));
  }
  if (valid.length === 0) return undefined;
  // The zeros come first, so that the result has a number for every component, also for those the
  // flag lacks.
  return { ...zeroWeights, ...Object.fromEntries(valid.map((key) => [key, value[key]])) };
}
