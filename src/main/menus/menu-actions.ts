/*
 * Turns clicks in the menus into calls of services, which are found by name through `getp`. Each
 * action goes through `run`, which returns without waiting and catches the rejection, so a click
 * handler learns neither the end nor the failure. What becomes of a failure depends on whether the
 * action came with a message: it is reported with that message or only logged.
 */
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';

export type MenuActions = typeof menuActions;

const logger = tagged('main/menus');
const windows = getp('pelloc-window');
const navigation = getp('route-navigation');

/** What the entries of the menus do. None fails towards the desktop. */
export const menuActions = {
  openLauncher: () => run(() => windows.show('pelloc-launcher', 'menu_open')),
  openMainWindow: () =>
    run(() =>
      Promise.all([
        windows.show('pelloc-persistent', 'menu_open'),
        navigation.pushRoute('/', false),
      ]),
    ),
  startNewChat: () =>
    run(async () => {
      // One after the other, unlike in `openMainWindow`: if the window can't be shown, the chat is
      // not reset.
      await windows.show('pelloc-persistent', 'menu_open');
      await navigation.pushRoute({ pathname: '/chat', state: { reset: true } }, false);
    }, t('new_chat_error')),
  hideWindows: (reason: 'global_shortcut' | 'window_close') =>
    run(() =>
      Promise.all([
        windows.hide('pelloc-persistent', reason),
        windows.hide('pelloc-launcher', reason),
      ]),
    ),
  openSettings: () =>
    run(async () => {
      await windows.show('pelloc-persistent', 'menu_open');
      await navigation.pushRoute('/settings', false);
    }),
  exportLogFiles: () => run(exportLogFiles),
  checkForUpdates: () => run(() => getp('pelloc-auto-updater').manualCheckForUpdates()),
  restart: () => run(() => getp('pelloc-exit').restart()),
  quit: () => run(() => getp('pelloc-exit').exit()),
  toggleAnalyticsLogs: () => run(() => getp('pelloc-devtools').toggleAnalyticsLogs()),
  logOut: () =>
    run(() => getp('setting-actions').exit('logout', 'dev--debug_menu'), t('logout_error')),
};

/** With a message the user learns of a failure. */
function run(action: () => Promise<unknown>, failureMessage?: string): void {
  action().catch((error: unknown) => {
    if (failureMessage) reportNonFatalError(ensureErrorObject(error), failureMessage);
    else logger.errorRemoteNoPii('A menu entry failed', error);
  });
}

/** The dialog that asks where to save must not lie below the window. */
async function exportLogFiles(): Promise<void> {
  // Kept for the `finally` below, which gives the window back the mode it had.
  const mode = await windows.getWindowMode('pelloc-persistent');
  // Stands before the `try`: if this fails, nothing is exported and the error goes on to `run`.
  await windows.setWindowMode('pelloc-persistent', 'NORMAL');
  try {
    // It tells the user of its failures itself.
    await getp('logging').exportLogs();
  } catch (error) {
    // Caught here, so `run` sees a success and doesn't log the failure a second time.
    logger.warnLocal('The log files were not exported', error);
  } finally {
    // Also after a failed export; otherwise the window would stay in the mode `NORMAL`.
    await windows.setWindowMode('pelloc-persistent', mode);
  }
}
