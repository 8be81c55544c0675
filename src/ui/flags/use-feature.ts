/*
 * Reads feature flags for components and reports to analytics which values the user has met. The
 * hooks take the flag's record from the store and reduce it to one value with `effectiveValue`. A
 * report goes out from an effect, or when the caller calls the function it was given, and
 * `reported` holds each pair of flag and value to one report for as long as the page lives. Nobody
 * waits for the sending, and its failures are only logged.
 */
import { useCallback, useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { type FeatureName, isFeatureOn } from '#runtime/flags/registry.ts';
import { useFeatureFlag } from '#runtime/flags/store.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FeatureFlagRecord, FeatureValue } from '#services/experimentation/contract.ts';
import { getFeatureRingFromCacheForLogging } from './feature-ring-for-logging.ts';

const log = tagged('useFeatureFlagValue');
/** Flags and values that this page has already told of. */
const reported = new Set<string>();

/** What a flag says: set by hand, else as served. Tells analytics that the user has met it. */
export function useFeatureValue(featureName: FeatureName, logExposure = true): FeatureValue {
  const flag = useFeatureFlag(featureName);
  const logExposureOfFlag = useFeatureExposureLogger(featureName);
  useEffect(() => {
    if (logExposure) logExposureOfFlag();
  }, [logExposure, logExposureOfFlag]);
  return effectiveValue(flag);
}

export function useFeatureEnabled(featureName: FeatureName, logExposure = true): boolean {
  return isFeatureOn(useFeatureValue(featureName, logExposure));
}

/** For features that the user meets only later: call the second one then. */
export function useFeatureValueWithExposure(featureName: FeatureName): [FeatureValue, () => void] {
  return [useFeatureValue(featureName, false), useFeatureExposureLogger(featureName)];
}

export function useFeatureExposureLogger(featureName: FeatureName): () => void {
  const flag = useFeatureFlag(featureName);
  const { source } = flag;
  const value = effectiveValue(flag);
  return useCallback(() => {
    const text =
      value === undefined ? '__undefined__' : value === null ? '__null__' : String(value);
    // A flag `beta` that is met as true and later as false makes two keys, `beta:true` and
    // `beta:false`, and so two reports. Meeting true again adds none.
    const key = `${featureName}:${text}`;
    if (reported.has(key)) return;
    // Marked before the report is sent, so that another component with the same flag doesn't send
    // a second one meanwhile.
    reported.add(key);
    const experimentVariant = value === undefined || value === null ? undefined : String(value);
    void reportExposure(source, { feature: featureName, experimentVariant });
  }, [featureName, source, value]);
}

async function reportExposure(
  source: FeatureFlagRecord['source'],
  exposure: { feature: string; experimentVariant: string | undefined },
): Promise<void> {
  const isKit = source === 'experiment_kit';
  try {
    // Asked for with this source alone; without a ring the property is left out below.
    const featureRolloutRing = isKit ? await getFeatureRingFromCacheForLogging() : undefined;
    await getp('product-logging').reportQepEvent({
      class: 'vesk',
      action: 'exposure',
      object: isKit ? 'vesk_experiment_kit' : 'quenmar',
      properties: { ...exposure, ...(featureRolloutRing && { featureRolloutRing }) },
    });
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    log.errorRemoteNoPii(
      `Failed to get feature ring from cache for QEP exposure logging: ${message}`,
    );
  }
}

/**
 * An override of `false` counts; only null or undefined falls back to the served value.
 */
function effectiveValue({ overrideValue, value }: FeatureFlagRecord): FeatureValue {
  return overrideValue ?? value;
}
