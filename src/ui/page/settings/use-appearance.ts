import { useState } from 'react';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { readLocalStorageJson } from './local-settings.ts';
import { useSettings } from './settings-store.ts';

/** What a page begins with; the settings arrive a moment later. */
const lastDarkMode = readLocalStorageJson('settings', 'enableDarkMode');

export function useIsDarkMode(): boolean {
  const prefersDark = useMediaQuery('(prefers-color-scheme: dark)');
  const { settings } = useSettings('enableDarkMode');
  const [current, setCurrent] = useState(() => resolve(lastDarkMode, prefersDark) ?? prefersDark);
  // A value that this version doesn't know changes nothing.
  const isDark = (settings && resolve(settings.enableDarkMode, prefersDark)) ?? current;
  if (isDark !== current) setCurrent(isDark);
  return isDark;
}

export function useReducedMotion(): boolean {
  const prefersLess = useMediaQuery('(prefers-reduced-motion: reduce)');
  const { settings } = useSettings('enableReducedMotion');
  return resolve(settings?.enableReducedMotion, prefersLess) ?? prefersLess;
}

/** Undefined for what is no answer. */
function resolve(setting: unknown, systemPreference: boolean): boolean | undefined {
  switch (setting) {
    case 0:
      return false;
    case 1:
      return true;
    case 2:
      return systemPreference;
    default:
      return undefined;
  }
}
