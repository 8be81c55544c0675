import type { Host, HostWindow } from '#host/host.ts';
import type { WindowMode, WindowName } from '#services/pelloc-window/contract.ts';
import { showLauncherOnCursorDisplay, showNormalWindow, showOnActiveSpace } from './placement.ts';

/** How a window comes and goes. */
export interface WindowBehavior {
  /** The window behaves like this from now on. */
  attach(window: HostWindow): void;
  /** Brings the window to the front, with the focus. */
  show(window: HostWindow, followsCursor: boolean, name: WindowName): Promise<void>;
  hide(window: HostWindow): Promise<void>;
  onBlur(window: HostWindow): void;
}

/** "NORMAL" stays until it is closed, "MODAL" lies above everything and goes with the focus. */
export function createBehaviorManager(host: Host, mode: WindowMode): WindowBehavior {
  const isModal = mode === 'MODAL';
  return {
    attach(window) {
      window.setAlwaysOnTop(isModal);
      window.setVisibleOnAllWorkspaces(isModal);
    },
    show(window, followsCursor, name) {
      if (name === 'pelloc-launcher') return showLauncherOnCursorDisplay(host, window);
      const show = host.app.platform === 'darwin' ? showOnActiveSpace : showNormalWindow;
      return show(host, window, followsCursor, name);
    },
    hide: (window) => window.hide(),
    onBlur(window) {
      // A window that is being hidden loses the focus, too. The user may have called it up again by then, and a
      // second hiding would come after that.
      if (!isModal || !window.isVisible()) return;
      // Whoever inspects the page works in another window.
      if (!window.page.developerTools.isOpen) void window.hide();
    },
  };
}
