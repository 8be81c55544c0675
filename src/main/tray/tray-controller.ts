/*
 * Keeps the tray icon and both menus in step with one set of options. A change of options or
 * meeting items rebuilds the two menus through the installers, and the tray's installer can hand
 * its entries back through setContextMenu. Title and entries are stored here, and a change of
 * either shows the icon again with its complete state.
 */
import { join } from 'node:path';
import type { Host, MenuItem } from '#host/host.ts';
import { reportPageEvent } from '../report-page-event.ts';
import type { ContextMenuOwner, MenuInstallers, MenuOptions } from './menu-options.ts';
import { trayActionEvent } from './tray-events.ts';

/** The icon in the desktop's panel, with its menu and, beside or above it, a text. */
export class TrayController implements ContextMenuOwner {
  readonly #host: Host;
  readonly #menus: MenuInstallers;
  options: MenuOptions;
  meetingMenuItems: readonly MenuItem[] = [];
  #title = '';
  #menu: readonly MenuItem[] = [];

  constructor(host: Host, menus: MenuInstallers, options: MenuOptions) {
    this.#host = host;
    this.#menus = menus;
    this.options = options;
    // The handler is looked up at the click, so one that setOptions brings later works without a
    // new subscription.
    host.tray.click$.subscribe(() => this.options.onTrayClick?.());
    host.tray.menuOpened$.subscribe(() => this.logMenuViewedIfMeetings());
    // Comes last because the installers may call setContextMenu at once, which needs the host.
    this.updateMenus();
  }

  setOptions(changes: Partial<MenuOptions>): void {
    // A shallow merge: keys left out keep their value, but a key given as undefined clears it.
    this.options = { ...this.options, ...changes };
    this.updateMenus();
  }

  /** On macOS it stands beside the icon, elsewhere it shows when the pointer rests there. */
  setTitle(title: string): void {
    this.#title = title;
    this.#show();
  }

  /** Sets the items that come first in both menus. */
  setMeetingMenuItems(items: readonly MenuItem[]): void {
    this.meetingMenuItems = items;
    this.updateMenus();
  }

  logMenuViewedIfMeetings(): void {
    if (this.meetingMenuItems.length === 0) return;
    reportPageEvent(trayActionEvent('meeting_tray_menu_viewed'));
  }

  updateMenus(): void {
    // The field wins over meeting items that the options carry.
    const options = { ...this.options, meetingMenuItems: this.meetingMenuItems };
    this.#menus.installApplicationMenu(options);
    this.#menus.installTrayMenu(this, options);
  }

  setContextMenu(entries: readonly MenuItem[]): void {
    this.#menu = entries;
    this.#show();
  }

  /**
   * Off macOS an empty title falls back to the application's name as the tooltip.
   */
  #show(): void {
    const { app, tray } = this.#host;
    const isBesideIcon = app.platform === 'darwin';
    tray.show({
      icon: {
        path: join(app.resourcesPath, isBesideIcon ? 'tray-template.png' : 'tray.png'),
        isTemplate: isBesideIcon,
      },
      tooltip: (!isBesideIcon && this.#title) || app.name,
      ...(isBesideIcon && { title: this.#title }),
      menu: this.#menu,
    });
  }
}
