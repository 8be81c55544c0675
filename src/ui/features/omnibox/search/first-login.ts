import { defer, map } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { followed } from '#ui/page/followed.ts';

/**
 * When the user signed in for the first time, in milliseconds since the epoch. Undefined until it is
 * known; who hasn't used the application before begins now.
 */
export const firstLoginAtom = followed(() =>
  defer(() => getp('onboarding').getFirstLoginTime()).pipe(map((time) => time || Date.now())),
);
