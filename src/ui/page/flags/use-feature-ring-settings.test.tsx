/*
 * Drives the ring hook through reading, overriding, a refusal and clearing, with both services
 * made up. After each step it checks whether the ring counts as overridden, and at the end which
 * rings were announced to experimentation, in order.
 */
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureRing } from '#services/feature-rings/contract.ts';
import { useFeatureRingSettings } from './use-feature-ring-settings.ts';

const stable = { id: 'stable', displayName: 'Stable' };
const early = { id: 'early', displayName: 'Early' };

test('another ring counts at once, and a refused one changes nothing', async () => {
  const settings = { default: stable, rings: [stable, early], lastFetchedMs: 1 };
  const setOverride = vi.fn(async (override: FeatureRing) => ({ ...settings, override }));
  const setExperimentationAttributes = vi.fn(async () => {});
  const others = startTestProcess();
  others.provide('feature-ring-settings', {
    getFeatureRingSettings: async () => settings,
    setOverride,
    clearOverride: async () => settings,
  });
  others.provide('experimentation', { setExperimentationAttributes });
  const { result, act } = await renderHook(useFeatureRingSettings);

  await act(async () => expect(await result.current.getCurrentFeatureRing()).toBe('stable'));
  await act(() => result.current.setOveride(early));
  expect(result.current.isOveridden()).toBe(true);
  // Refuses the next call only; the later override with the same ring succeeds.
  setOverride.mockRejectedValueOnce(new Error('refused'));
  await act(() => expect(result.current.setOveride(stable)).rejects.toThrow('refused'));
  expect(result.current.isOveridden()).toBe(true);
  await act(() => result.current.setOveride(stable));
  // An override is present here, but it has the default's id and so doesn't count as one.
  expect(result.current.isOveridden()).toBe(false);
  await act(() => result.current.clearOverride());

  // In order: the ring as read, the override with early, the one with stable, and the default
  // after clearing. The refused call adds nothing, since the hook announces only after the service
  // has agreed.
  const rings = ['stable', 'early', 'stable', 'stable'];
  expect(setExperimentationAttributes.mock.calls).toEqual(
    rings.map((ring) => [{ feature_rollout_ring: ring }]),
  );
});
