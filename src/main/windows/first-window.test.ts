/*
 * Checks which window a start opens, and which setting wins when several apply: the launcher's
 * argument and a forced opening each beat a wish to stay hidden.
 */
import { expect, test } from 'vitest';
import { chooseFirstWindow } from './first-window.ts';

test.each([
  { window: 'pelloc-persistent' },
  { hideAppOnStartup: 1, window: undefined },
  { hideAppOnStartupBecauseJustUpdated: 1, window: undefined },
  { wasOpenedAsHidden: true, window: undefined },
  { hideAppOnStartup: 1, forceOpenAppOnNextStartup: 1, window: 'pelloc-persistent' },
  { hideAppOnStartup: 1, arguments: ['--launcher'], window: 'pelloc-launcher' },
] as const)('%o', ({ window, ...given }) => {
  // A row names only what differs from an ordinary start; its values replace these defaults and
  // those of the start below.
  const settings = {
    hideAppOnStartup: 0,
    hideAppOnStartupBecauseJustUpdated: 0,
    forceOpenAppOnNextStartup: 0,
    ...given,
  } as const;
  const start = { arguments: [], wasOpenedAsHidden: false, ...given };
  expect(chooseFirstWindow(settings, start)).toBe(window);
});
