/*
 * Checks the exposure events of a flag from the hook down to the logging service, with all
 * services made up. Two hooks read the same flag, then its value is overridden by hand; each value
 * must be reported just once, together with the ring.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import { useFeatureEnabled } from './use-feature.ts';

const featureName = 'vesk_2026_02_18_cowork';
const flag: FeatureFlagRecord = { featureName, source: 'experiment_kit', value: 'V1' };

test('a flag is told of once for each value that the user meets', async () => {
  // Gives its present value to whoever subscribes, so the store gets the flag once from the answer
  // and again from the stream.
  const changes = new BehaviorSubject([{ featureName, flag }]);
  const reportQepEvent = vi.fn(async () => undefined);
  const others = startTestProcess();
  others.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => [flag],
    listenForFeatures: () => changes,
  });
  others.provide('feature-ring-settings', {
    getFeatureRingFromCacheForLogging: async () => 'lts',
  });
  others.provide('product-logging', { reportQepEvent });

  const first = await renderHook(() => useFeatureEnabled(featureName));
  // A second reader of the same flag and value, which must not lead to a second event.
  await renderHook(() => useFeatureEnabled(featureName));
  await vi.waitFor(() => expect(first.result.current).toBe(true), 20_000);
  // False is a value like others: it wins over the served 'V1' and is reported as the text
  // 'false'.
  changes.next([{ featureName, flag: { ...flag, overrideValue: false } }]);
  await vi.waitFor(() => expect(first.result.current).toBe(false), 20_000);

  const exposure = (experimentVariant: string) =>
    expect.objectContaining({
      properties: expect.objectContaining({
        feature: featureName,
        experimentVariant,
        featureRolloutRing: 'lts',
        veskActionSurface: expect.any(String),
      }),
    });
  await vi.waitFor(
    () => expect(reportQepEvent.mock.calls).toEqual([[exposure('V1')], [exposure('false')]]),
    10_000,
  );
});
