import type { MenuItem } from '#host/host.ts';

/** What the application menu and the tray's menu are built from. */
export interface MenuOptions {
  /** Shows the entries for developers in every build. */
  forceShowDev: boolean;
  /** Key combination that opens the launcher, to show beside its entry. */
  appShortcut?: string;
  /** Key combination that opens the main window, to show beside its entry. */
  persistentAppShortcut?: string;
  /** Items that stand before all others. */
  meetingMenuItems?: readonly MenuItem[];
  /** For systems where a click on the tray icon does something else than open its menu. */
  onTrayClick?: () => void;
  /** Replaces the menu that an entry belongs to; set by whoever installs the menu. */
  refreshMenus?: (template: readonly MenuItem[]) => void;
}

/** The part of the tray that its menu needs. */
export interface ContextMenuOwner {
  setContextMenu(entries: readonly MenuItem[]): void;
}

/** Both menus, which the tray builds anew whenever its options change. */
export interface MenuInstallers {
  installApplicationMenu(options: MenuOptions): void;
  installTrayMenu(tray: ContextMenuOwner, options: MenuOptions): void;
}
