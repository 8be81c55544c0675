import { distinctUntilChanged, map } from 'rxjs';
import type { Host } from '#host/host.ts';
import { i18n } from '#i18n/i18n.ts';
import { get, getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isEmployeeAccount, isTestAccountEmail } from '#runtime/maker-accounts.ts';
import type { Settings } from '#services/settings/contract.ts';
import type { MenuInstallers } from '../tray/menu-options.ts';
import { TrayController } from '../tray/tray-controller.ts';
import type { WindowManager } from './window-manager.ts';

export interface WindowChromeOptions {
  host: Host;
  menus: MenuInstallers;
  /** Shows meetings in the tray for as long as the user wants it. Returns what ends it. */
  startMeetingStatusBar?: (
    tray: Pick<TrayController, 'setTitle' | 'setMeetingMenuItems'>,
  ) => () => void;
}

const log = tagged('service/window');
const shortcutSettings = ['appShortcut', 'persistentAppShortcut'] as const;

/** The tray and the menus, which follow the user's shortcuts, account and language. */
export async function startWindowChrome(
  manager: WindowManager,
  { host, menus, startMeetingStatusBar }: WindowChromeOptions,
): Promise<void> {
  let shortcuts: Pick<Settings, (typeof shortcutSettings)[number]> =
    await getp('settings').listen(shortcutSettings);
  const tray = new TrayController(host, menus, {
    forceShowDev: false,
    ...shortcuts,
    // On macOS a click opens the menu.
    ...(host.app.platform !== 'darwin' && {
      onTrayClick: () => void manager.showWindow('pelloc-persistent', 'tray_click', true),
    }),
  });
  i18n.onChange(() => tray.updateMenus());
  const endMeetings = startMeetingStatusBar?.(tray);
  if (endMeetings) host.app.beforeQuit$.subscribe(endMeetings);

  followStream(() => get('settings').listen(shortcutSettings)).subscribe({
    next(current) {
      if (shortcutSettings.every((key) => current[key] === shortcuts[key])) return;
      log.infoRemoteNoPii('appShortcut or persistentAppShortcut setting changed');
      shortcuts = current;
      tray.setOptions(current);
    },
    error,
  });
  followStream(() => get('vesk-auth').listenForAccount())
    .pipe(
      map((account) => isEmployeeAccount(account) || isTestAccountEmail(account?.email)),
      // The account comes anew with each of its details. New menus would take away the open one.
      distinctUntilChanged(),
    )
    .subscribe({
      next(forceShowDev) {
        log.debug('Account listener triggered, forceShowDev:', forceShowDev);
        tray.setOptions({ forceShowDev });
      },
      error,
    });
}

function error(thrown: unknown): void {
  reportLogOnlyError(ensureErrorObject(thrown), 'The tray no longer follows settings and account');
}
