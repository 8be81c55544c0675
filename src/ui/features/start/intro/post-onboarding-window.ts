import { useAtomValue } from 'jotai';
import { defer, map } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { followed } from '#ui/page/followed.ts';

/** Long enough to install the application after signing up on the web. */
const windowMs = 24 * 60 * 60_000;

const isWithinWindowAtom = followed(() =>
  defer(readFirstWebLogin).pipe(map((time) => time > 0 && Date.now() - time <= windowMs)),
);

/** Whether the user has signed up a short while ago. Undefined until it is known. */
export function useIsWithinPostOnboardingWindow(): boolean | undefined {
  return useAtomValue(isWithinWindowAtom);
}

async function readFirstWebLogin(): Promise<number> {
  try {
    return (await getp('onboarding').getFirstLoginTime('web', 'vesk_native')) ?? 0;
  } catch (error) {
    const text = 'Failed to fetch first login time for post-onboarding window check';
    reportLogOnlyError(ensureErrorObject(error), text);
    return 0;
  }
}
