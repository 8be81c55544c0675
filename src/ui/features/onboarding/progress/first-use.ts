import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('onboarding-variant');

/** Undefined when it can't be found out. */
export async function isFirstLogin(): Promise<boolean | undefined> {
  try {
    return await getp('onboarding').isUsersFirstLogin();
  } catch (error) {
    log.errorRemoteNoPii('Error checking first login for onboarding', error);
    return undefined;
  }
}

/** Notes when somebody begins to use the application: they are offered other things in their first days. */
export async function noteFirstUse(): Promise<void> {
  if (!(await isFirstLogin())) return;
  try {
    await getp('onboarding').markVeskUserFirstUseTimestamp();
  } catch (error) {
    log.errorRemoteNoPii('Error checking first login for onboarding', error);
  }
}
