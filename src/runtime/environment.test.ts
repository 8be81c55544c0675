/*
 * Sets one combination of surface and experience after another and compares the names of the
 * questions that answer yes. The environment is module state that these tests share and never
 * clear, so the test without one has to come first.
 */
import { expect, test } from 'vitest';
import {
  isEmbeddedDesktopExperience,
  isEmbeddedWebExperience,
  isNativeDesktopExperience,
  isNativeWebExperience,
  isUnifiedEntryPoint,
  isUnifiedEntryPointWith,
  setEnvironmentContext,
} from './environment.ts';

/**
 * The names serve as the expected values below, and their order here is the order toEqual demands
 * there.
 */
const questions = {
  isEmbeddedDesktopExperience,
  isEmbeddedWebExperience,
  isNativeDesktopExperience,
  isNativeWebExperience,
  isUnifiedEntryPoint,
};

const context = {
  version: '1.0.0',
  platform: 'linux',
  environment: 'production',
  buildChannel: 'production',
  appPath: '/',
  discoveryProfilerEnabled: false,
} as const;

test('without an environment no surface is known', () => {
  expect(Object.values(questions).some((ask) => ask())).toBe(false);
});

// On the desktop a unified entry point also counts as embedded; on the web it doesn't, since
// isEmbeddedWebExperience accepts 'vesk_embedded' alone.
test.each([
  ['desktop', 'vesk_native', ['isNativeDesktopExperience']],
  ['desktop', 'vesk_embedded', ['isEmbeddedDesktopExperience']],
  ['desktop', 'vesk_chat_only', ['isEmbeddedDesktopExperience']],
  ['desktop', 'vesk_unified_entry_point', ['isEmbeddedDesktopExperience', 'isUnifiedEntryPoint']],
  ['web', 'vesk_native', ['isNativeWebExperience']],
  ['web', 'vesk_embedded', ['isEmbeddedWebExperience']],
  ['web', 'vesk_unified_entry_point', ['isUnifiedEntryPoint']],
  ['extension', 'vesk_native', []],
] as const)('%s, %s', (surface, veskExperience, expected) => {
  setEnvironmentContext({ ...context, surface, veskExperience });
  // A no gives an empty list, which flat() drops.
  const answers = Object.entries(questions).map(([name, ask]) => (ask() ? [name] : []));
  expect(answers.flat()).toEqual(expected);
  expect(isUnifiedEntryPointWith(false)).toBe(false);
  expect(isUnifiedEntryPointWith(true)).toBe(isUnifiedEntryPoint());
});
