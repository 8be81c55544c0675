import type { HostApp } from '#host/host.ts';
import { isDeveloperBuild } from '#runtime/application-build.ts';
import { tagged } from '#runtime/logging/logger.ts';

type App = Pick<
  HostApp,
  'platform' | 'installLocation' | 'getLoginItemSettings' | 'setLoginItemSettings'
>;

const log = tagged('setLoginItem');

/**
 * Lets the application start with the user's session, hidden, so that its shortcut always works.
 * Linux desktops leave that to their users.
 */
export async function startAtLogin(app: App): Promise<void> {
  const { openAtLogin } = await app.getLoginItemSettings();
  const isInstalled =
    app.platform === 'win32' ||
    (app.platform === 'darwin' && app.installLocation?.isInApplicationsFolder === true);
  if (isDeveloperBuild || !isInstalled || openAtLogin) {
    log.infoRemoteNoPii('app already set to start at login, continuing');
    return;
  }
  log.infoRemoteNoPii('setting app to start at login');
  await app.setLoginItemSettings({ openAtLogin: true, openAsHidden: true });
}
