import { atom, useAtomValue } from 'jotai';
import { defer, map } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { followed } from '#ui/page/followed.ts';
import type { NuxPhase } from './model/choose-smart-chips.ts';

const dayMs = 24 * 60 * 60_000;

/** Undefined until it is known. Somebody who has never signed in before has no time. */
export const firstLoginAtom = followed(() =>
  defer(() => getp('onboarding').getFirstLoginTime()).pipe(map((time) => ({ time }))),
);

const nuxPhaseAtom = atom((get): NuxPhase | undefined => {
  const firstLogin = get(firstLoginAtom);
  if (!firstLogin) return undefined;
  const age = firstLogin.time ? Date.now() - firstLogin.time : 0;
  if (age < dayMs) return 'day0';
  return age < 7 * dayMs ? 'day1_6' : 'day7plus';
});

/** Undefined until it is known. */
export function useNuxPhase(): NuxPhase | undefined {
  return useAtomValue(nuxPhaseAtom);
}
