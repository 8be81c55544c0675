import type { HostPage } from '#host/host.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WindowName, WindowService } from '#services/pelloc-window/contract.ts';
import { LauncherFocusSuppression } from './focus-suppression.ts';
import { LauncherKeys } from './launcher-keys.ts';
import { whenDrawn } from './when-drawn.ts';
import type { WindowManager } from './window-manager.ts';
import { getWindowSize } from './window-size.ts';
import { WindowNotInitializedError } from './window-state.ts';

const log = tagged('service/window');
/** A page may be busy that long with the keys that it got before its window went. */
const recentTimeMs = 2000;

/** The windows as other processes use them, by name. */
export function createWindowService(manager: WindowManager): WindowService {
  const { host } = manager;
  const isMac = host.app.platform === 'darwin';
  const suppression = new LauncherFocusSuppression();
  const launcherKeys = new LauncherKeys();

  const windowOf = async (name: WindowName) => (await manager.getWindowState(name)).window;

  let lastShowing: Promise<void> = Promise.resolve();

  async function show(name: WindowName, reason: string) {
    suppression.end(`show_${name}`);
    lastShowing = manager.showWindow(name, reason, true);
    await lastShowing;
  }

  async function hide(name: WindowName, reason: string) {
    const hideNow = () => manager.hideWindow(name, reason);
    if (!isMac) return hideNow();
    if (name === 'pelloc-persistent') {
      suppression.end(`hide_${name}`);
      return hideNow();
    }
    const launcher = manager.windows['pelloc-launcher']?.window;
    const persistent = manager.windows['pelloc-persistent']?.window;
    if (!launcher?.isVisible() || !persistent?.isVisible()) return hideNow();
    await suppression.during(launcher, persistent, hideNow);
  }

  /** The window that a shortcut is putting away, until its page asks for the same. */
  let leaving: WindowName | undefined;

  async function keysAreDone(name: WindowName) {
    if (name === 'pelloc-launcher') await launcherKeys.areDone();
  }

  /** Then what its last keys open may put it away once more. */
  function wasJustLeft(name: WindowName): boolean {
    const time = manager.windows[name]?.inactivityTimer?.getTimeSinceActiveMs() ?? 0;
    return time > 0 && time < recentTimeMs;
  }

  async function toggle(name: WindowName, reason: string) {
    const isVisible = (await windowOf(name)).isVisible();
    if (!isVisible) {
      if (wasJustLeft(name)) await keysAreDone(name);
      return showOnTop(name, reason);
    }
    leaving = name;
    await hide(name, reason);
    // The page may work off its last key only now: Enter or Escape had come before the shortcut, which was to
    // call it up again.
    await keysAreDone(name);
    const isAskedByPage = leaving !== name;
    leaving = undefined;
    if (isAskedByPage) await showOnTop(name, reason);
  }

  /** Enter may have called up the main window just before, which would take the keyboard later. */
  async function showOnTop(name: WindowName, reason: string) {
    await lastShowing.catch(() => undefined);
    await show(name, reason);
    // The shortcut holds the keyboard until then. Right after a start the page is new, and the browser drops the
    // keys of a page that it hasn't drawn yet.
    await whenDrawn(await windowOf(name));
  }

  async function warmLauncher() {
    log.infoRemoteNoPii('Starting launcher initialization after startup complete');
    await manager.initWindowWithoutShowing('pelloc-launcher');
    log.infoRemoteNoPii('Launcher window initialized after startup complete');
  }

  async function edit(command: 'cut' | 'copy' | 'paste' | 'selectAll') {
    const name = manager.getActiveWindowName() ?? 'pelloc-persistent';
    const page: HostPage | undefined = manager.windows[name]?.window?.page;
    page?.[command]();
  }

  return {
    ...launcherKeys.service,
    setWindowMode: (name, mode) => manager.setWindowMode(name, mode),
    getWindowMode: async (name) => (await manager.getWindowState(name)).windowMode,

    async setHeight(name, wanted) {
      const window = await windowOf(name);
      const { minWidth, maxHeight } = getWindowSize(host, name);
      const height = Math.min(wanted, maxHeight);
      if (host.app.platform === 'win32') window.setMinimumSize({ width: minWidth, height });
      window.setBounds({ height });
    },

    initializeLauncherOnStartup: loadOnce(warmLauncher),

    isVisible: async (name) => (await windowOf(name)).isVisible(),
    show,
    hide(name, reason) {
      if (leaving === name) leaving = undefined;
      return hide(name, reason);
    },
    toggleVisibility: toggle,
    destroy: async () => manager.destroyAllWindows(),

    cut: () => edit('cut'),
    copy: () => edit('copy'),
    paste: () => edit('paste'),
    selectAll: () => edit('selectAll'),

    setFocusable: async (name, focusable) => (await windowOf(name)).setFocusable(focusable),
    getActiveWindowName: async () => manager.getActiveWindowName(),
    getPID: async (name) => manager.windows[name]?.window?.page.processId,
    async getActivityState(name) {
      const window = manager.windows[name]?.window;
      if (!window || window.isDestroyed()) return 'unknown';
      return window.isVisible() && window.isFocused() ? 'active' : 'inactive';
    },

    listenForFocus(name) {
      const state = manager.windows[name];
      if (!state) throw new WindowNotInitializedError(name);
      return state.windowFocusChanges$;
    },
    async getTimeSinceActiveMs() {
      return manager.windows['pelloc-persistent']?.inactivityTimer?.getTimeSinceActiveMs() ?? 0;
    },

    async shouldShowPersistentOnAppActivate(hasVisibleWindows) {
      if (suppression.isRunning) {
        suppression.end('activate_after_launcher_hide');
        return false;
      }
      return !hasVisibleWindows;
    },
  };
}
