import { defer, finalize, Subject } from 'rxjs';
import { provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { LogoutReason } from './contract.ts';

const logger = tagged('service-logout');

/** What the application does once every service has cleaned up. */
export interface LogoutAdapter {
  logout(reason: LogoutReason): Promise<void>;
}

/** Hands the reason of each logout to all who have registered, and waits for them, but not for ever. */
export function startLogoutService(adapter: LogoutAdapter) {
  const reasons = new Subject<LogoutReason>();
  /** How many follow under each name: a restarted worker registers before the old one is gone. */
  const registered = new Map<string, number>();
  /** Oldest first: two workers may find at once that the user is signed out, and each waits. */
  const pending = new Set<{ name: string; resolve: () => void }>();

  const waitFor = async (name: string) => {
    const { promise, resolve } = Promise.withResolvers<void>();
    const wait = { name, resolve };
    pending.add(wait);
    try {
      await withTimeLimit(promise, buildSettings.logoutTimeLimitMs);
    } catch (error) {
      logger.errorRemoteNoPii('%s service did not clean up in time', name, error);
    } finally {
      pending.delete(wait);
    }
  };

  return provide(
    'logout',
    {
      async logout(reason) {
        logger.debug('Logout called, waiting for services to complete logout activity...');
        const waits = [...registered.keys()].map(waitFor);
        reasons.next(reason);
        await Promise.all(waits);
        logger.debug('logout handlers complete, proceeding with adapter logout');
        await adapter.logout(reason);
      },
      registerService: (name) =>
        defer(() => {
          logger.debug('registering %s for logout activity', name);
          registered.set(name, (registered.get(name) ?? 0) + 1);
          return reasons;
        }).pipe(
          finalize(() => {
            const left = (registered.get(name) ?? 1) - 1;
            if (left > 0) registered.set(name, left);
            else registered.delete(name);
          }),
        ),
      completeService(name) {
        const wait = [...pending].find((other) => other.name === name);
        if (!wait) return logger.warn('unregistered service completing logout! (%s)', name);
        pending.delete(wait);
        wait.resolve();
      },
    },
    { dependencies: [] },
  );
}
