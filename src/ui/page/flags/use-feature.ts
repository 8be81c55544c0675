/*
 * Gives components the value of a flag and reports to analytics that the user has met it. The
 * value comes from the flag store; the report goes through a logger that waits until the flags are
 * loaded, skips what this page has already reported, and adds the user's ring where the event
 * needs it. The set of reported keys is shared by all components of the page, so many readers of
 * one flag cause one event.
 */
import { useCallback, useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { type FeatureName, isFeatureOn } from '#runtime/flags/registry.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FeatureFlagRecord, FeatureValue } from '#services/experimentation/contract.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { getFeatureRingFromCacheForLogging } from './feature-ring-for-logging.ts';
import { effectiveFlagValue, useFeatureFlag, useFeatureFlagsLoaded } from './flag-store.ts';

const log = tagged('useFeatureFlagValue');
/** Flags and values that this page has already told of. */
const reported = new Set<string>();

/** What a flag says: set by hand, else as served. Tells analytics that the user has met it. */
export function useFeatureValue(featureName: FeatureName, logExposure = true): FeatureValue {
  const flag = useFeatureFlag(featureName);
  const logExposureOfFlag = useFeatureExposureLogger(featureName);
  // The logger is a new function whenever the value, its source or the loaded state changes, which
  // runs this effect again. So the first run, before loading, reports nothing, and the one after
  // loading does.
  useEffect(() => {
    if (logExposure) logExposureOfFlag();
  }, [logExposure, logExposureOfFlag]);
  return effectiveFlagValue(flag);
}

export function useFeatureEnabled(featureName: FeatureName, logExposure = true): boolean {
  return isFeatureOn(useFeatureValue(featureName, logExposure));
}

/** For features that the user meets only later: call the second one then. */
export function useFeatureValueWithExposure(featureName: FeatureName): [FeatureValue, () => void] {
  // Reading must not report by itself here, hence false; the caller decides when the exposure
  // counts.
  return [useFeatureValue(featureName, false), useFeatureExposureLogger(featureName)];
}

export function useFeatureExposureLogger(featureName: FeatureName): () => void {
  const { reportQepEvent } = useAnalytics();
  const areLoaded = useFeatureFlagsLoaded();
  const flag = useFeatureFlag(featureName);
  const { source } = flag;
  const value = effectiveFlagValue(flag);
  return useCallback(() => {
    // Before loading, the value is only the registry's. Returning before the key is added leaves
    // the later call free to report.
    if (!areLoaded) {
      log.warnRemoteNoPii(
        `Feature flag "${featureName}" is undefined - flags may not be initialized`,
      );
      return;
    }
    // Keeps undefined and null apart in the key, though the event leaves the variant undefined for
    // both: null gives the key "name:__null__", false gives "name:false".
    const text =
      value === undefined ? '__undefined__' : value === null ? '__null__' : String(value);
    const key = `${featureName}:${text}`;
    if (reported.has(key)) return;
    // Others may ask while the ring is looked up.
    reported.add(key);
    const experimentVariant = value === undefined || value === null ? undefined : String(value);
    // Not awaited, so the caller goes on at once. The key stays in the set even if this fails:
    // there is one attempt for each value.
    describeExposure(source, { feature: featureName, experimentVariant })
      .then((event) => event && reportQepEvent(event))
      .catch((error: unknown) => log.warnRemoteNoPii('Failed to report an exposure', error));
  }, [areLoaded, featureName, reportQepEvent, source, value]);
}

/** Undefined when the user's ring can't be found out, without which the event would mislead. */
async function describeExposure(
  source: FeatureFlagRecord['source'],
  exposure: { feature: string; experimentVariant: string | undefined },
): Promise<QepEvent | undefined> {
  const event = { class: 'vesk', action: 'exposure' };
  // Events of this source carry no ring, so none is looked up.
  if (source === 'quenmar') return { ...event, object: 'quenmar', properties: exposure };
  try {
    const featureRolloutRing = await getFeatureRingFromCacheForLogging();
    // Without a ring, as while signed out, the property is left out and the event still goes. Only
    // a lookup that throws drops the event.
    const properties = { ...exposure, ...(featureRolloutRing && { featureRolloutRing }) };
    return { ...event, object: 'vesk_experiment_kit', properties };
  } catch (error) {
    const { message } = ensureErrorObject(error);
    log.errorRemoteNoPii(
      `Failed to get feature ring from cache for QEP exposure logging: ${message}`,
    );
    return undefined;
  }
}
