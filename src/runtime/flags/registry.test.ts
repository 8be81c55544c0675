/*
 * Pins the size and order of the flag list, the values that count as on, and the salted hash. A
 * flag added or removed needs its numbers changed here.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import {
  extensionsList,
  features,
  featuresList,
  isFeatureOn,
  saltedHash,
  serverSideFeatureNames,
} from './registry.ts';

test('each flag is listed once, those of the browser extension at the end', () => {
  expect(featuresList).toHaveLength(176);
  // A map keeps one entry for each name, so a size equal to the list's length shows that no name
  // occurs twice.
  expect(features.size).toBe(176);
  expect(featuresList.slice(-23)).toEqual(extensionsList);
  expect(serverSideFeatureNames.size).toBe(16);
  expect(features.get('context_engine_2026_04_16_llm_cache_strategy')).toEqual({
    featureName: 'context_engine_2026_04_16_llm_cache_strategy',
    source: 'experiment_kit',
    serverSideOverride: true,
    customVariants: ['PREVIOUS_RESPONSE_ID', 'PROMPT_CACHE_KEY', 'BOTH'],
  });
});

test.each([true, 'ON', 'TEST', 'V1', 'V2', 'V3'])('%o is on', (value) => {
  expect(isFeatureOn(value)).toBe(true);
});

// The comparison is exact: other case, a trailing space or a truthy value such as 1 doesn't turn a
// flag on.
test.each([false, 'OFF', 'V4', 'V5', 'on', 'ON ', '', 1, null, undefined, { ON: true }])(
  '%o is off',
  (value) => {
    expect(isFeatureOn(value)).toBe(false);
  },
);

test('identifiers are hashed with the salt of the build', async () => {
  expect(buildSettings.featureHashSalt).toMatch(/^[0-9a-f]{21}![0-9a-f]{11}@$/);
  // Computed with Node's own hash, independently of the Web Crypto call under test. 'Zoë' also
  // checks that the text is encoded as UTF-8.
  const hash = (text: string) =>
    createHash('sha256').update(`${buildSettings.featureHashSalt}${text}`).digest('hex');
  expect(await saltedHash('Zoë')).toBe(hash('Zoë'));
  expect(await saltedHash(17)).toBe(hash('17'));
  expect(await saltedHash('')).toBe(hash(''));
  expect(await saltedHash(undefined)).toBeUndefined();
});
