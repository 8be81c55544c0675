import { tagged } from '#runtime/logging/logger.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { SettingActionsService } from '#services/setting-actions/contract.ts';
import { finishBeforeEnd } from '../start/shut-down.ts';

const logger = tagged('main/exit');

export interface SettingActionsParameters {
  manualCheckForUpdates(): Promise<void>;
  resetFirstUse(): Promise<void>;
  logout(reason: LogoutReason): Promise<void>;
  /** Forgets who was signed in, whatever the sign-in worker has managed to do. */
  clearSignIn(): Promise<void>;
  /** Settings, sessions and all other small records of the main process. */
  clearRecords(): Promise<void>;
  quit(): Promise<void>;
  restart(): Promise<void>;
}

/** The ways out of the application, as the account menu, the settings and the tray offer them. */
export function createSettingActions(
  parameters: SettingActionsParameters,
): Pick<SettingActionsService, 'manualCheckForUpdates' | 'exit'> {
  const { manualCheckForUpdates, resetFirstUse, logout, clearSignIn, clearRecords } = parameters;
  const { quit, restart } = parameters;

  /** Clears the sign-in also for who quits meanwhile: the next start would find them signed in. */
  const reset = async (reason: LogoutReason, withFirstUse: boolean) => {
    if (withFirstUse) {
      await resetFirstUse().catch((error: unknown) => {
        logger.errorRemoteNoPii('Error resetting user timestamp', error);
      });
    }
    logger.debug('resetFirstUserTs completed, logging out');
    await logout(reason);
    // Nobody may be signed in after a restart, also when the clean-up was slow.
    await clearSignIn();
    logger.debug('logoutService.logout completed, clearing storage');
    await clearRecords();
    logger.debug('storage clear completed, exiting');
  };

  return {
    manualCheckForUpdates,
    async exit(kind, reason) {
      logger.infoRemoteNoPii(`initiated closing vesk app ${kind}: ${reason}`);
      switch (kind) {
        case 'quit':
          return quit();
        case 'restart':
          return restart();
        case 'logout':
          if (!reason) {
            logger.warnRemoteNoPii('logout requested without reason');
            return;
          }
          await finishBeforeEnd(reset(reason, false));
          return restart();
        case 'quit_and_reset':
          if (!reason) {
            logger.warnRemoteNoPii('quit_and_reset requested without reason');
            return;
          }
          await finishBeforeEnd(reset(reason, true));
          return quit();
        default:
          kind satisfies never;
      }
    },
  };
}
