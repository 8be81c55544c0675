/*
 * Runs the settings store against a fake service that sends back only the changed key. The first
 * test follows the theme from local storage through the service and back into storage; the second
 * covers storage that can't be read.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Settings } from '#services/settings/contract.ts';
import { readLocalStorageJson } from './local-settings.ts';

const stored = new BehaviorSubject<Partial<Settings>>({ enableDarkMode: 0, region: 'eu' });
startTestProcess().provide('settings', {
  listenForSettings: () => stored as never,
  set: (async (key: string, value: unknown) => stored.next({ [key]: value })) as never,
});

test('settings come back to the window that changes them, and the next page knows the theme', async () => {
  // Has to precede the imports below, because `use-appearance.ts` reads this entry once, when its
  // module loads. The 1 here differs from the service's 0, so the change to light shows that the
  // service wins.
  localStorage.setItem('settings', '{"enableDarkMode":1}');
  const { useSettings, setSetting } = await import('./settings-store.ts');
  const { useIsDarkMode } = await import('./use-appearance.ts');
  const { result } = await renderHook(() => ({
    isDark: useIsDarkMode(),
    ...useSettings('region', 'enableDarkMode'),
  }));

  await vi.waitFor(() => expect(result.current.isDark).toBe(false), 10_000);
  expect(result.current.settings).toEqual({ region: 'eu', enableDarkMode: 0 });
  await setSetting('enableDarkMode', 1);
  await vi.waitFor(() => expect(result.current.isDark).toBe(true), 10_000);
  // The last change carried only `enableDarkMode`; `region` is still there because the store
  // merges changes.
  expect(result.current.settings?.region).toBe('eu');
  expect(readLocalStorageJson('settings', 'enableDarkMode')).toBe(1);
});

test('what can’t be read from local storage is missing', () => {
  localStorage.setItem('broken', '{');
  expect(readLocalStorageJson('broken')).toBeUndefined();
  expect(readLocalStorageJson('absent', 'x')).toBeUndefined();
});
