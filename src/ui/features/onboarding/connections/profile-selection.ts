import type { BrowserKey } from '#services/browser-data/contract.ts';

/** Names of the chosen profiles, by browser. A browser without any isn't there. */
export type ProfileSelection = Readonly<Partial<Record<BrowserKey, readonly string[]>>>;

export function withProfiles(
  selection: ProfileSelection,
  browser: BrowserKey,
  names: readonly string[],
): ProfileSelection {
  const { [browser]: _former, ...others } = selection;
  return names.length > 0 ? { ...others, [browser]: names } : others;
}

export function withToggled(
  selection: ProfileSelection,
  browser: BrowserKey,
  name: string,
): ProfileSelection {
  const names = selection[browser] ?? [];
  const next = names.includes(name) ? names.filter((it) => it !== name) : [...names, name];
  return withProfiles(selection, browser, next);
}

/** How many profiles of all browsers are chosen. */
export const countProfiles = (selection: ProfileSelection): number =>
  Object.values(selection).flat().length;
