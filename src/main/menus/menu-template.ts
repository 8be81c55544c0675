/*
 * Makes the menus as plain data from the surroundings and the options, without touching the host.
 * `buildMenus` puts the three menus together, and `buildFileMenu` fills the first, taking in the
 * developer entries and the meetings. The result is a snapshot: a state that changes later, such
 * as a running trace, shows only once the menus are built again and handed to `refreshMenus`.
 */
import type { HostDiagnostics, HostPlatform, MenuItem } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';
import type { MenuOptions } from '../tray/menu-options.ts';
import { developerMenu } from './developer-menu.ts';
import type { MenuActions } from './menu-actions.ts';

/**
 * Set once for both installers; what may differ between installations comes in `MenuOptions`.
 */
export interface MenuSurroundings {
  platform: HostPlatform;
  isDevelopmentBuild: boolean;
  /** False while another way of updating is in use. */
  canCheckForUpdates: boolean;
  actions: MenuActions;
  tracePages: HostDiagnostics['tracePages'];
}

/** The three menus of the application: file, edit and view. The tray shows the first one's entries. */
export function buildMenus(surroundings: MenuSurroundings, options: MenuOptions): MenuItem[] {
  // The file menu must stay first, because the tray picks it by position.
  return [
    { label: t('file'), submenu: buildFileMenu(surroundings, options) },
    {
      label: t('menu_edit'),
      submenu: [
        { label: t('menu_undo'), role: 'undo' },
        { label: t('menu_redo'), role: 'redo' },
        { type: 'separator' },
        { label: t('menu_cut'), role: 'cut' },
        { label: t('menu_copy'), role: 'copy' },
        { label: t('menu_paste'), role: 'paste' },
        { label: t('menu_select_all'), role: 'selectAll' },
      ],
    },
    { label: t('view'), submenu: [{ role: 'resetZoom' }, { role: 'zoomIn' }, { role: 'zoomOut' }] },
  ];
}

/**
 * Entries that don't apply may stay in the list with `visible: false`, so whoever reads the list
 * has to look at that flag. On Linux, the developer entry is there even when neither condition
 * shows it.
 */
function buildFileMenu(surroundings: MenuSurroundings, options: MenuOptions): MenuItem[] {
  const { platform, isDevelopmentBuild, canCheckForUpdates, actions } = surroundings;
  const isMac = platform === 'darwin';
  const entries: MenuItem[] = [
    {
      label: t('open_launcher'),
      accelerator: options.appShortcut,
      // The key works everywhere, not only in our windows: it is registered apart from the menu.
      registerAccelerator: false,
      click: actions.openLauncher,
    },
    {
      label: t('show_vesk'),
      accelerator: options.persistentAppShortcut,
      registerAccelerator: false,
      click: actions.openMainWindow,
    },
    { label: t('new_chat'), accelerator: 'CommandOrControl+N', click: actions.startNewChat },
    {
      label: t('hide_vesk'),
      accelerator: 'CommandOrControl+W',
      click: () => actions.hideWindows('global_shortcut'),
    },
    ...(isMac
      ? [
          {
            label: t('hide_vesk'),
            accelerator: 'CommandOrControl+H',
            visible: false,
            // Hides the same two windows as the entry above, but gives another reason.
            click: () => actions.hideWindows('window_close'),
          },
        ]
      : []),
    {
      label: t('developer'),
      visible: isDevelopmentBuild || options.forceShowDev,
      submenu: developerMenu({
        isMac,
        actions,
        tracePages: surroundings.tracePages,
        // Uses the same surroundings and options again, so only what is read during building can
        // come out differently. Without `refreshMenus` nothing is built.
        refresh: () => options.refreshMenus?.(buildMenus(surroundings, options)),
      }),
    },
    {
      label: t('navigate_to_settings'),
      accelerator: 'CommandOrControl+,',
      click: actions.openSettings,
    },
    { label: t('package_log_files'), click: actions.exportLogFiles },
    {
      label: t('check_for_updates'),
      visible: isMac || canCheckForUpdates,
      click: actions.checkForUpdates,
    },
    { label: t('restart_vesk'), click: actions.restart },
    {
      label: t('quit_vesk'),
      accelerator: isMac ? 'CommandOrControl+Q' : 'Alt+F4',
      click: actions.quit,
    },
  ];
  return prependMeetingItems(entries, options.meetingMenuItems);
}

export function prependMeetingItems(
  entries: readonly MenuItem[],
  meetingItems: readonly MenuItem[] = [],
): MenuItem[] {
  // One meeting before the ten entries of Linux gives twelve items, the separator included;
  // without meetings there are ten and no separator. Either way the array is new and the given
  // ones stay unchanged.
  return meetingItems.length ? [...meetingItems, { type: 'separator' }, ...entries] : [...entries];
}
