/*
 * Joins the menu template to the places of the host where menus are shown. Each installer builds
 * the whole template and passes it to its own `show`, which also goes along as `refreshMenus`, so
 * that a rebuilt menu lands where the first one did.
 */
import type { Host, MenuItem } from '#host/host.ts';
import type { MenuInstallers, MenuOptions } from '../tray/menu-options.ts';
import { menuActions } from './menu-actions.ts';
import { buildMenus, type MenuSurroundings } from './menu-template.ts';

export type MenuConditions = Pick<MenuSurroundings, 'isDevelopmentBuild' | 'canCheckForUpdates'>;

/** Both menus: that of the application's windows, and that of the tray, which has one level less. */
export function createMenuInstallers(
  host: Pick<Host, 'app' | 'diagnostics' | 'menus'>,
  conditions: MenuConditions,
): MenuInstallers {
  const surroundings: MenuSurroundings = {
    ...conditions,
    platform: host.app.platform,
    actions: menuActions,
    tracePages: () => host.diagnostics.tracePages(),
  };
  // Spread first, the options can't replace this `refreshMenus` with one of their own.
  const install = (options: MenuOptions, show: (template: readonly MenuItem[]) => void) =>
    show(buildMenus(surroundings, { ...options, refreshMenus: show }));

  return {
    installApplicationMenu: (options) =>
      install(options, (template) => host.menus.setApplicationMenu(template)),
    // Takes the first menu's submenu, so that its entries stand at the top of the tray's menu.
    installTrayMenu: (tray, options) =>
      install(options, ([fileMenu]) => tray.setContextMenu(fileMenu?.submenu ?? [])),
  };
}
