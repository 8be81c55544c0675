import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { leaveForEnvironment, takeEnvironmentHandOff } from './environment-hand-off.ts';
import { currentWebEnvironment, type WebEnvironment, webOriginOf } from './web-environments.ts';

const log = tagged('web-environment');

/** Shows the same page as the other environment has it. The user stays signed in. */
export async function switchWebEnvironment(environment: WebEnvironment): Promise<void> {
  if (environment === currentWebEnvironment()) return;
  try {
    const authentication = await getp('vesk-auth').getAuthenticationData();
    if (!authentication) {
      log.warnRemoteNoPii('No auth data found when switching environment from pill');
      return;
    }
    leaveForEnvironment(environment, authentication);
    const { pathname, search, hash } = location;
    location.assign(`${webOriginOf(environment)}${pathname}${search}${hash}`);
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Failed to switch environment from pill');
  }
}

/** Signs in the user who comes from the other environment. For the start of a page on the web. */
export async function acceptEnvironmentHandOff(): Promise<void> {
  try {
    const authentication = takeEnvironmentHandOff();
    if (!authentication) return;
    await getp('vesk-auth').migrateFromExternalManagement({
      ...authentication,
      emitCompletion: true,
    });
  } catch (error) {
    log.errorRemoteNoPii('The sign-in of the other environment can’t be used', error);
  }
}
