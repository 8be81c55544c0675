/*
 * Gives the host options by window name: the main window can be resized and stands in the taskbar,
 * the launcher is frameless, fixed and absent there.
 */
import type { WindowOptions } from '#host/host.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';

/** In what the windows differ, beside their sizes. */
export function getWindowTypeOptions(name: WindowName): WindowOptions {
  switch (name) {
    case 'pelloc-persistent':
      return {
        minimizable: true,
        maximizable: true,
        fullscreenable: true,
        resizable: true,
        skipTaskbar: false,
        titleBarHidden: true,
      };
    case 'pelloc-launcher':
      return {
        minimizable: false,
        maximizable: false,
        fullscreenable: false,
        resizable: false,
        skipTaskbar: true,
        frame: false,
      };
    // Compilation fails here if a new name lacks its case.
    default:
      throw new Error(`Unknown windowName: ${name satisfies never}`);
  }
}
