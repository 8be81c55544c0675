/*
 * Walks one DescriptionSuggestions instance through a whole window with a faked clock: filling the
 * allowance, being refused, starting a new window and outliving the text. The steps build on each
 * other's stored state, so their order matters.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { DescriptionSuggestions } from './description-suggestions.ts';
import { createRecords } from './testing/start-stacks.ts';

afterEach(() => void vi.useRealTimers());

test('only so many descriptions are made for a stack in a day', async () => {
  // Only Date is faked, so real timers still run. Starting at 0 makes the first window end exactly
  // at `window`.
  vi.useFakeTimers({ now: 0, toFake: ['Date'] });
  const { stackDescriptionLimit: limit, stackDescriptionWindowMs: window } = buildSettings;
  const suggestions = new DescriptionSuggestions(await createRecords());
  expect(await suggestions.read('a')).toEqual({ canRegenerate: true });
  for (let count = 1; count < limit; count += 1) {
    expect(await suggestions.commit('a', `${count}`)).toEqual({
      text: `${count}`,
      canRegenerate: true,
    });
  }
  const last = { text: 'last', canRegenerate: false, regenerationCooldownExpiresAt: window };
  expect(await suggestions.commit('a', 'last')).toEqual(last);
  expect(await suggestions.commit('a', 'too many')).toEqual(last);
  expect(await suggestions.commit('b', 'other')).toMatchObject({ canRegenerate: true });

  // The reset time itself already belongs to the new window, so the count starts again at 1.
  vi.setSystemTime(window);
  expect(await suggestions.commit('a', 'next day')).toEqual({
    text: 'next day',
    canRegenerate: true,
  });
  // The text was last committed at `window`, so this is the first moment at which it has expired.
  vi.setSystemTime(window + buildSettings.stackDescriptionLifetimeMs);
  expect(await suggestions.read('a')).toEqual({ canRegenerate: true });
  await expect(suggestions.commit('', 'x')).rejects.toThrow('without a sharingId');
  await expect(suggestions.commit('a', '')).rejects.toThrow('without a text');
});
