/*
 * Checks the settings store, the theme, the stop for animations and the reading of local storage
 * against a fake settings service. That service sends its current settings on subscription and
 * afterwards only what changed, so the store has to merge.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { render, renderHook } from 'vitest-browser-react';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Settings } from '#services/settings/contract.ts';
import { AppAnimationContext } from './app-animation-context.tsx';
import { readLocalStorageJson } from './local-settings.ts';

const stored = new BehaviorSubject<Partial<Settings>>({ enableDarkMode: 0, region: 'eu' });
startTestProcess().provide('settings', {
  listenForSettings: () => stored as never,
  get: (async (key: keyof Settings) => stored.value[key]) as never,
  set: (async (key: string, value: unknown) => {
    // Fails before anything is sent out: the setting never comes into force.
    if (key === 'enableTips') throw new Error('Out of reach');
    stored.next({ [key]: value });
    // Fails after the new value has gone out: the setting is in force, though not stored.
    if (key === 'calculator') throw new Error('ENOSPC');
  }) as never,
});

test('settings come back to the window that changes them, and the next page knows the theme', async () => {
  // Contradicts the 0 that the service sends: the setting that arrives has to win over the stored
  // one.
  localStorage.setItem('settings', '{"enableDarkMode":1}');
  const { useSettings, setSetting } = await import('./settings-store.ts');
  const { useIsDarkMode } = await import('./use-appearance.ts');
  const { result } = await renderHook(() => ({
    isDark: useIsDarkMode(),
    ...useSettings('region', 'enableDarkMode'),
  }));

  await vi.waitFor(() => expect(result.current.isDark).toBe(false), 20_000);
  expect(result.current.settings).toEqual({ region: 'eu', enableDarkMode: 0 });
  await setSetting('enableDarkMode', 1);
  await vi.waitFor(() => expect(result.current.isDark).toBe(true), 20_000);
  // The change held only the theme, so the region must have survived the merge.
  expect(result.current.settings?.region).toBe('eu');
  expect(readLocalStorageJson('settings', 'enableDarkMode')).toBe(1);

  // A later version may know more modes.
  stored.next({ enableDarkMode: 3 as never, region: 'us' });
  await vi.waitFor(() => expect(result.current.settings?.region).toBe('us'), 20_000);
  expect(result.current.isDark).toBe(true);
});

test('a setting that works but can’t be stored is no failure of the page', async () => {
  const { setSetting } = await import('./settings-store.ts');
  // Resolves although the service throws, because the value was sent out first. The next call sent
  // nothing, so its error reaches the caller.
  await setSetting('calculator', { numberFormat: 'space_comma' });
  await expect(setSetting('enableTips', 0)).rejects.toThrow('Out of reach');
});

test.each([
  ['vesk_embedded', true],
  ['vesk_native', false],
] as const)('in the experience %s animations can be stopped: %s', async (veskExperience, stops) => {
  // Set before rendering, since the component reads the experience while it renders.
  setEnvironmentContext({ surface: 'desktop', veskExperience } as never);
  const isStopped = () => document.documentElement.hasAttribute('data-vesk-animations-disabled');
  const { rerender, unmount } = await render(<AppAnimationContext suspended />);
  expect(isStopped()).toBe(stops);
  await rerender(<AppAnimationContext />);
  expect(isStopped()).toBe(false);
  // Suspended once more, so that in the embedded case unmounting has an attribute to remove.
  await rerender(<AppAnimationContext suspended />);
  await unmount();
  expect(isStopped()).toBe(false);
});

test('what can’t be read from local storage is missing', () => {
  localStorage.setItem('broken', '{');
  // Broken JSON throws inside the reader and an absent key ends before parsing; both come out as
  // undefined.
  expect(readLocalStorageJson('broken')).toBeUndefined();
  expect(readLocalStorageJson('absent', 'x')).toBeUndefined();
});
