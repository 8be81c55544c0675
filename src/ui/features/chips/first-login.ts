/*
 * Sorts the user into a phase by the age of the first login, counted in days of 24 hours.
 */
import { atom, useAtomValue } from 'jotai';
import { firstLoginAtom } from '#ui/features/omnibox/entry.ts';
import type { NuxPhase } from './model/choose-smart-chips.ts';

const dayMs = 24 * 60 * 60_000;

const nuxPhaseAtom = atom((get): NuxPhase | undefined => {
  const firstLogin = get(firstLoginAtom);
  if (firstLogin === undefined) return undefined;
  // The clock is no dependency of the atom: the phase is computed again when the first login
  // changes, not as time passes.
  const age = Date.now() - firstLogin;
  // Exactly 24 hours is already 'day1_6', and exactly seven days 'day7plus'.
  if (age < dayMs) return 'day0';
  return age < 7 * dayMs ? 'day1_6' : 'day7plus';
});

/** Undefined until the phase is known. */
export function useNuxPhase(): NuxPhase | undefined {
  return useAtomValue(nuxPhaseAtom);
}
