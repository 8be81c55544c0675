/*
 * Runs the real ring service against an in-memory cache and a mocked cloud call. Both tests share
 * the one service and its cache, so their order matters: the second relies on the tearDown() that
 * ends the first having emptied the cache.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startFeatureRingSettingsService } from './start-feature-ring-settings-service.ts';

const cache = (await openKvStorage(':memory:'))('feature-rings');

/**
 * The override is tagged 'other' and not 'ring', so it counts as none, and the current ring is the
 * default, 'lts'.
 */
const answer = {
  default_feature_ring_v2: { '.tag': 'lts' },
  override_feature_ring: { optional_ring: { '.tag': 'other' } },
  overridable_feature_rings: [{ '.tag': 'external_beta' }],
};
const callApiV2 = vi.fn();
/**
 * These must be provided before the service starts, as it uses them at once. With nobody signed
 * in, the calls counted below are the test's own.
 */
const others = startTestProcess();
others.provide('hvk-api', { callApiV2 });
others.provide('vesk-auth', {
  listenForSignIn: () => new BehaviorSubject({ status: 'none' as const, isSignedIn: false }),
});
await startService('feature-ring-settings', () => startFeatureRingSettingsService(cache), 'fatal');
const rings = getp('feature-ring-settings');
const beta = { id: 'external_beta', displayName: 'External beta' };

test('the ring is fetched once, kept, changed in the cloud first, and forgotten', async () => {
  callApiV2.mockResolvedValue(answer);
  expect(await rings.getCurrentFeatureRing()).toBe('lts');
  expect(await rings.getCurrentFeatureRing()).toBe('lts');
  expect(callApiV2).toHaveBeenCalledOnce();

  // The cloud refuses the change before the cache is written, so the known ring stays 'lts'.
  callApiV2.mockRejectedValueOnce(new Error('offline'));
  await expect(rings.setOverride(beta)).rejects.toThrow('offline');
  expect(await rings.getFeatureRingFromCacheForLogging()).toBe('lts');

  // The mocked answer never contains the beta ring as an override, so it can only come from what
  // setOverride() itself kept.
  expect(await rings.setOverride(beta)).toMatchObject({ override: beta, rings: [beta] });
  expect(await rings.getFeatureRingFromCacheForLogging()).toBe('external_beta');
  expect(await rings.clearOverride()).not.toHaveProperty('override');

  await rings.tearDown();
  expect(await rings.getFeatureRingFromCacheForLogging()).toBeUndefined();
});

test('without the cloud there is no ring, and nobody learns of a failure', async () => {
  // The cache is empty here, so each call goes to the cloud.
  callApiV2.mockRejectedValue(new Error('offline'));
  expect(await rings.getCurrentFeatureRing()).toBeUndefined();
  callApiV2.mockResolvedValue({ ...answer, default_feature_ring_v2: undefined });
  expect(await rings.getCurrentFeatureRing()).toBeUndefined();
});
