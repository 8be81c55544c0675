import { supportedBrowsers } from './browser-folders.ts';

/** By browser, the names of the profiles that the user has chosen. */
export type ChosenProfiles = Readonly<Record<string, readonly string[]>>;

/** From a setting, which an earlier version may have written. */
export function chosenProfiles(setting: Readonly<Record<string, unknown>>): ChosenProfiles {
  return Object.fromEntries(
    supportedBrowsers.map((browser) => {
      const names = setting[browser];
      return [
        browser,
        Array.isArray(names) ? names.filter((name) => typeof name === 'string') : [],
      ];
    }),
  );
}
