/*
 * Joins the two ways to reach a menu item: keys that the display reports as unhandled are looked
 * up in the application menu, and popups are left to `createPopupMenus`. Both end in `activate`.
 */
import type { HostMenus, MenuItem, Point, Rectangle } from '../../../host.ts';
import type { DesktopDisplay } from '../../desktop-services-contract.ts';
import { activate } from './menu-entries.ts';
import { entryOfKeys } from './menu-keys.ts';
import { createPopupMenus } from './popup-menus.ts';

/** Linux desktops show no menu bar of ours, so the application menu is there by its keys. */
export function createMenus(options: {
  display: DesktopDisplay;
  areaAt: (point: Point) => Rectangle;
  quit: () => void;
}): HostMenus & { close(): void } {
  const { display, quit } = options;
  let applicationMenu: readonly MenuItem[] = [];
  // Reads `applicationMenu` anew for each key, so a template set later counts from the next key
  // on. Until one is set, the empty list is searched.
  const keys = display.unhandledKeys$.subscribe(({ window, key }) => {
    const item = entryOfKeys(applicationMenu, key);
    if (item) activate(item, { window, quit });
  });
  return {
    setApplicationMenu(template) {
      applicationMenu = template;
    },
    popup: createPopupMenus(options),
    close: () => keys.unsubscribe(),
  };
}
