import { join } from 'node:path';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { startService } from '#runtime/service-starter.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';
import { applicationFiles } from '../application-files.ts';
import { startWindowService } from './start-window-service.ts';
import type { WindowChromeOptions } from './window-chrome.ts';

/**
 * Starts the service "pelloc-window" with both windows, the tray and the menus. It waits for the
 * settings service, which may start after it.
 */
export async function registerWindowService(options: WindowChromeOptions): Promise<void> {
  const { userDataPath } = options.host.app;
  const start = () =>
    startWindowService({
      ...options,
      store: new JsonFileStore(join(userDataPath, userDataFiles.windows)).namespace('windows'),
      bridgeScript: applicationFiles.bridgeScript,
      initialPath: 'index.html',
      onInactivity: () => void getp('route-navigation').pushRoute('/?resetTypeahead=true', false),
    });
  await startService('pelloc-window', start, 'fatal');
  await resetStartupFlags();
}

/** These flags are for one start only. */
async function resetStartupFlags(): Promise<void> {
  const settings = getp('settings');
  try {
    await Promise.all([
      settings.set('hideAppOnStartupBecauseJustUpdated', 0),
      settings.set('forceOpenAppOnNextStartup', 0),
    ]);
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Failed to reset startup flags');
  }
}
