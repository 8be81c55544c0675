/*
 * Works out dark mode and reduced motion from the user's setting and the system's preference,
 * which a media query keeps current. For dark mode only, the last value in local storage stands in
 * until the settings arrive.
 */
import { useSyncExternalStore } from 'react';
import { readLocalStorageJson } from './local-settings.ts';
import { useSettings } from './settings-store.ts';

/** What a page begins with; the settings arrive a moment later. */
const lastDarkMode = readLocalStorageJson('settings', 'enableDarkMode');

export function useIsDarkMode(): boolean {
  const prefersDark = useMediaQuery('(prefers-color-scheme: dark)');
  const { settings } = useSettings('enableDarkMode');
  // Once the settings are there, the local copy no longer counts, even if `enableDarkMode` is
  // missing from them.
  return resolve(settings ? settings.enableDarkMode : lastDarkMode, prefersDark);
}

export function useReducedMotion(): boolean {
  const prefersLess = useMediaQuery('(prefers-reduced-motion: reduce)');
  const { settings } = useSettings('enableReducedMotion');
  return resolve(settings?.enableReducedMotion, prefersLess);
}

/** Anything but a clear yes or no follows the desktop. */
function resolve(setting: unknown, systemPreference: boolean): boolean {
  // On a dark system, 1 gives true, 0 gives false, and 2 or undefined gives true.
  if (setting === 1) return true;
  return setting === 0 ? false : systemPreference;
}

function useMediaQuery(query: string): boolean {
  return useSyncExternalStore(
    (onChange) => {
      const list = matchMedia(query);
      list.addEventListener('change', onChange);
      return () => list.removeEventListener('change', onChange);
    },
    () => matchMedia(query).matches,
  );
}
