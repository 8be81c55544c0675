import { RouteClient } from '#api/route-client.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { flushLogs } from '#runtime/logging/configure.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics, flushMetrics } from '#runtime/metrics/metrics.ts';
import { flushEvents } from '#runtime/service-clients/product-logging.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { ApiAccess } from './api-access.ts';
import type { AuthServiceConfig } from './auth-service-config.ts';
import type { AuthStates } from './auth-states.ts';
import type { AuthStore } from './auth-store.ts';
import type { SignInPeriod } from './sign-in-period.ts';

const log = tagged('service-auth');
const metrics = createMetrics('authentication');

export interface SignOutOptions {
  store: AuthStore;
  period: SignInPeriod;
  states: AuthStates;
  api: ApiAccess;
  makeRoom: AuthServiceConfig['makeRoom'];
}

/**
 * Cleans up when the user signs out. The application may restart soon, so that nothing here may take
 * long: without a network, the tokens would otherwise stay behind.
 */
export async function cleanUpAfterLogout(
  reason: LogoutReason,
  options: SignOutOptions,
): Promise<void> {
  log.infoRemoteNoPii('Handling logout in auth service');
  const [type = '', ...rest] = reason.split('--');
  metrics.recordCountRemote('logout', 1, { type, reason: rest.join('--') });
  log.infoRemoteNoPii('logout() - reason: %s', reason);
  try {
    const flushed = Promise.all([flushMetrics(), flushLogs(), flushEvents()]);
    await withTimeLimit(flushed, buildSettings.signOutStepTimeLimitMs);
  } catch (error) {
    log.warnRemoteNoPii('Failed to flush before the logout', error);
  }
  await revokeAccessToken(options);
  await cleanUpStorage(options);
  log.infoRemoteNoPii('Done handling logout in auth service');
}

/** The token as it is: who signs out needs no new one. */
async function revokeAccessToken({ store, api }: SignOutOptions): Promise<void> {
  try {
    if (!(await store.get('accessToken'))) return;
    log.infoRemoteNoPii('revokeAccessToken() - revoking access token');
    // Not one of the period's clients: a request that takes long may go on when that has ended.
    const client = new RouteClient({
      ...(await api.getStoredTokenParameters()),
      signal: AbortSignal.timeout(buildSettings.signInRequestTimeLimitMs),
    });
    await withTimeLimit(client.callRoute('authTokenRevoke'), buildSettings.signOutStepTimeLimitMs);
  } catch (error) {
    log.warnRemoteNoPii('Ignoring error in authTokenRevoke:', error);
  }
}

async function cleanUpStorage(options: SignOutOptions): Promise<void> {
  const { store, period, states, makeRoom } = options;
  log.infoRemoteNoPii('cleanUpStorage()');
  // First, so that nothing that runs for the user can write its results afterwards.
  period.end();
  try {
    await store.clear();
  } catch (error) {
    log.warnRemoteNoPii('The sign-in could not be forgotten at once', error);
    await makeRoom?.();
    await store.clear();
  }
  states.announce({ status: 'none' });
}
