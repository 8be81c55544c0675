import { combineLatest, defer, from, of } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { createLiveObject, type LiveObject } from './live-object.ts';

/**
 * What log lines say of the application and of who is signed in, always as it is now. Comes without the
 * account when that takes long: lines without it are better than none.
 */
export function createLogContext({ version, platform }: EnvironmentContext): Promise<LiveObject> {
  const auth = getp('vesk-auth');
  const ids$ = followStream(() =>
    defer(() =>
      combineLatest({
        installId: from(auth.getInstallId()),
        sessionId: from(auth.getSessionId()),
      }),
    ),
  );
  const account$ = followStream(() => get('vesk-auth').listenForAccountIds());
  return createLiveObject([of({ version, platform }), account$, ids$], {
    timeLimitMs: buildSettings.logContextTimeLimitMs,
  });
}
