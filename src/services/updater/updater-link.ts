import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';

const logger = tagged('updater/link');

/** Tells the cloud that this machine's updater belongs to the account, or no longer does. */
export async function linkUpdater(
  api: Pick<ApiClient, 'callApiV2'>,
  action: 'link' | 'unlink',
  updaterId: string | undefined,
): Promise<void> {
  if (!updaterId) {
    logger.infoRemoteNoPii(`no out-of-process updater found, skipping ${action}`);
    return;
  }
  const ids = { updater_id: updaterId, app_id: buildSettings.updaterApplicationId };
  logger.infoRemoteNoPii(`${action}ing auto-updater`, ids);
  try {
    // Whoever has signed out has no token to unlink with.
    if (action === 'link') await api.callApiV2('omaha4Link', ids, 'user');
    else await api.callApiV2('omaha4Unlink', ids, 'app');
    logger.infoRemoteNoPii(`successfully ${action}ed auto-updater`);
  } catch (error) {
    logger.warnRemoteNoPii(`failed to ${action} auto-updater`, error);
  }
}
