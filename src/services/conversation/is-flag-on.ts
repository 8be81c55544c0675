import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { type FeatureName, isFeatureOn } from '#runtime/flags/registry.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

/** Milliseconds. A question doesn't wait long for a flag. */
const timeLimitMs = 1000;

/** False as long as nobody knows. */
export async function isFlagOn(flag: FeatureName): Promise<boolean> {
  try {
    return isFeatureOn(await withTimeLimit(getCachedOrFetchFeatureValue(flag), timeLimitMs));
  } catch {
    return false;
  }
}
