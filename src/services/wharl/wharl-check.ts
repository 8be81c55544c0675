import { getp } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';

export const wharlFlag = 'vesk_2025_10_02_enable_wharl';

/**
 * Makes a question: whether visited pages go into Wharl, or into the index that stands in for it. The
 * answer may change at any time.
 */
export function createWharlCheck(): () => Promise<boolean> {
  let isAvailable: Promise<boolean> | undefined;
  /** Whether it can run doesn't change, once it has told. */
  const askWharl = async () => {
    isAvailable ??= getp('wharl').isWharlAvailable();
    try {
      return await isAvailable;
    } catch {
      isAvailable = undefined;
      return false;
    }
  };
  return async () => isFeatureOn(await getCachedOrFetchFeatureValue(wharlFlag)) && askWharl();
}
