import { mergeMap } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { LogoutReason } from './contract.ts';

const log = tagged('service-logout/index');

/** Signs the user out and resolves when every service has cleaned up. */
export function logout(reason: LogoutReason): Promise<void> {
  return getp('logout').logout(reason);
}

/**
 * Runs the callback whenever the user signs out, which waits for it, though not for long. Returns
 * what ends the registration.
 */
export function registerLogoutCallback(
  serviceName: string,
  callback: (reason: LogoutReason) => unknown,
): () => void {
  const cleanUp = async (reason: LogoutReason) => {
    try {
      await callback(reason);
    } catch (error) {
      const message = `Error running logout callback for service ${serviceName}`;
      log.errorRemoteNoPii(message, error);
    }
    await getp('logout').completeService(serviceName);
  };
  const warn = (error: unknown) =>
    log.warnRemoteNoPii(`Lost the logout service for service ${serviceName}`, error);

  const registration = followStream(() => get('logout').registerService(serviceName))
    .pipe(mergeMap((reason) => cleanUp(reason).catch(warn)))
    .subscribe({ error: warn });
  return () => registration.unsubscribe();
}
