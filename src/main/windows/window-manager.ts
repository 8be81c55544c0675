/*
 * Keeps one state for each window name and makes, shows, hides and destroys the host windows
 * through it. `initWindowState` has to set up a name first; after that `getWindowState` makes the
 * window on demand and lets callers share a creation under way, while `getWindowStateSync` just
 * looks and throws. Showing and hiding go through the state's behaviour manager and end with a
 * report that nobody waits for. Theme and developer tools are settings of the whole manager,
 * applied to the windows that are open.
 */
import { Subject } from 'rxjs';
import type { Host, HostWindow } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext, isProductionValue } from '#runtime/environment.ts';
import { loggable } from '#runtime/logging/loggable.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WindowMode, WindowName } from '#services/pelloc-window/contract.ts';
import { createWindow } from './create-window.ts';
import { type Appearance, ThemeManager } from './theme-manager.ts';
import { createBehaviorManager } from './window-behavior.ts';
import type { WindowMemory } from './window-memory.ts';
import { reportBackground, reportForeground } from './window-reports.ts';
import {
  isLauncher,
  isOpen,
  type OpenWindowState,
  processKind,
  WindowError,
  WindowNotCreatedError,
  WindowNotInitializedError,
  type WindowState,
} from './window-state.ts';

export interface WindowManagerOptions {
  host: Host;
  memory: WindowMemory;
  /** File with the script that connects each page. */
  bridgeScript: string;
  theme: Appearance;
  /** Developer tools open on every window. */
  devToolsActive: boolean;
  /** Whether developer tools stand inside the window. */
  devToolsDocked: boolean;
  /** The main window comes to the display that the cursor is on. */
  followsCursor: boolean;
}

const log = tagged('windows/manager');

/**
 * The main window and the launcher. Each is made when it is first needed, and again after it has
 * closed. Other processes reach them through the service "pelloc-window".
 */
export class WindowManager {
  readonly host: Host;
  readonly memory: WindowMemory;
  readonly bridgeScript: string;
  readonly themeManager: ThemeManager;
  /** The main window comes first. */
  readonly windows: Record<WindowName, WindowState | undefined> = {
    'pelloc-persistent': undefined,
    'pelloc-launcher': undefined,
  };
  readonly persistentWindowMode: WindowMode = 'NORMAL';
  /** Whether the main window returns to the start page when the user has left it for long. */
  persistentInactivityResetEnabled = true;
  /** Whether windows that close really do, instead of hiding. */
  isQuitting = false;
  /**
   * Read when a window is brought to the front, so a change counts from the next showing.
   */
  followsCursor: boolean;
  devToolsCurrentlyActive: boolean;
  /**
   * Kept while the tools are closed, too, and used when they next open.
   */
  dockDevToolsToHostWindow: boolean;

  constructor(options: WindowManagerOptions) {
    const { host } = options;
    this.host = host;
    this.memory = options.memory;
    this.bridgeScript = options.bridgeScript;
    this.themeManager = new ThemeManager(host, options.theme);
    this.devToolsCurrentlyActive = options.devToolsActive;
    this.dockDevToolsToHostWindow = options.devToolsDocked;
    this.followsCursor = options.followsCursor;
    // The user may have changed the desktop's colours, which the windows then follow.
    host.theme.updated$.subscribe(() => this.#applyTheme());
    host.app.beforeQuit$.subscribe(() => {
      this.isQuitting = true;
      // The host closes all windows right away, unless somebody keeps the application running.
      setImmediate(() => {
        // Getting here means that the application is still running, so windows that close hide
        // again.
        this.isQuitting = false;
      });
    });
  }

  /**
   * Has to run before the name is used. Running it again replaces the whole state, and with it the
   * reference to an open window and the subject that others have subscribed to. A
   * `lastForegroundTime` of 0 stands for never reported, so the first report isn't held back.
   */
  initWindowState(name: WindowName, initialPath: string, onInactivity?: () => void): void {
    const windowMode = this.calculateWindowMode(name);
    this.windows[name] = {
      windowName: name,
      initialPath,
      windowMode,
      behaviorManager: createBehaviorManager(this.host, windowMode),
      onInactivity,
      lastForegroundTime: 0,
      windowFocusChanges$: new Subject(),
    };
  }

  async initWindowWithoutShowing(name: WindowName): Promise<void> {
    log.debug(`initWindowWithoutShowing(${name})`);
    await this.getWindowState(name);
  }

  /** Makes the window if there is none, and waits while somebody else does. */
  async getWindowState(name: WindowName): Promise<OpenWindowState> {
    const state = this.windows[name];
    if (!state) {
      throw new WindowError(`Attempting to get window state for ${name} but it has been destroyed`);
    }
    // A creation under way goes before whatever window the state holds, so that callers get the
    // finished one.
    if (state.creation) return state.creation;
    // A state can still hold a window that has been destroyed. Such a window counts as absent and
    // is replaced below.
    if (isOpen(state) && !state.window.isDestroyed()) return state;
    const found = state.window
      ? 'was destroyed, attempting to recover by creating a new window'
      : 'does not yet exist, creating';
    log.debug(`getWindowState(${name}) window ${found}...`);
    return this.createWindow(name);
  }

  /** Never makes a window. */
  getWindowStateSync(name: WindowName): OpenWindowState {
    // The two error types let `hideWindow` tell an unknown state from a missing window, and both
    // from real failures.
    const state = this.windows[name];
    if (!state) throw new WindowNotInitializedError(name);
    if (!isOpen(state)) throw new WindowNotCreatedError(name);
    return state;
  }

  /**
   * Joins a creation under way but doesn't look for a window that is already open;
   * `getWindowState` does that before it calls this.
   */
  createWindow(name: WindowName): Promise<OpenWindowState> {
    const state = this.windows[name];
    if (!state) throw new WindowNotInitializedError(name);
    // The field is cleared after success and failure alike. If a rejected promise stayed in it,
    // later calls would get the old error and the window could not be made again.
    state.creation ??= createWindow(this, state).finally(() => {
      state.creation = undefined;
    });
    return state.creation;
  }

  /** Brings the window to the front. The page goes back to its first route unless it keeps its own. */
  async showWindow(name: WindowName, reason: string, keepsRoute: boolean): Promise<void> {
    log.debug(`showWindow(${name}, ${reason})`);
    // Nothing here may wait for measurements: the user is waiting for the window.
    getp('pelloc-timing-bus')
      .markWindowShowStart(processKind(name), performance.now())
      .catch(() => undefined);
    const { window, behaviorManager } = await this.getWindowState(name);
    const isUnasked = reason === 'startup' && !isLauncher(name);
    // At startup the main window appears without taking the focus when the user is busy in another
    // application. Other reasons, such as "activate", and the launcher skip that question and come
    // to the front.
    if (isUnasked && (await this.host.app.isUserElsewhere())) await window.showInactive();
    else await behaviorManager.show(window, this.followsCursor, name);
    if (!keepsRoute) {
      log.infoRemoteNoPii(`showWindow(${name}, ${reason}) - resetting route on showing`);
      // Awaited, so a caller that continues knows the route was reset. If the push fails, the call
      // rejects here and no foreground report goes out.
      await getp('route-navigation').pushRoute('/', isLauncher(name));
    }
    void this.handleLogForeground(name, reason);
  }

  async hideWindow(name: WindowName, reason: string): Promise<void> {
    const call = `hideWindow(${name}, ${reason})`;
    log.debug(call);
    try {
      // Looks without making: hiding a window that doesn't exist must not create one.
      const { window, behaviorManager } = this.getWindowStateSync(name);
      const isOnMac = this.host.app.platform === 'darwin';
      // Returns before the report as well, since the window has not gone to the background.
      if (isOnMac && !isLauncher(name) && window.isFullScreen()) {
        log.infoRemoteNoPii(`${call} - window is full screen, skipping hide`);
        return;
      }
      await behaviorManager.hide(window);
      void this.handleLogBackground(name, reason);
    } catch (error) {
      if (error instanceof WindowNotInitializedError) {
        log.debug(`${call} - window not initialized, ignoring`);
      } else if (error instanceof WindowNotCreatedError) {
        log.debug(`${call} - window not created, ignoring`);
      } else {
        const details = JSON.stringify(loggable(error), null, 2);
        log.errorRemoteNoPii(`${call} - error closing window: ${details}`);
        // The error is logged in every build but thrown on outside production alone. A production
        // caller can't tell from the promise that hiding failed.
        if (!isProductionValue(getEnvironmentContext()?.buildChannel)) throw error;
      }
    }
  }

  /** Absent while another application has the focus. */
  getActiveWindowName(): WindowName | undefined {
    // Also undefined when no window is open.
    return this.#openStates().find(({ window }) => window.isFocused())?.windowName;
  }

  /**
   * Does nothing without a window or with one already destroyed, so it can be called twice. The
   * tools are closed first, while the page can still be reached.
   */
  destroyWindow(name: WindowName): void {
    const window = this.windows[name]?.window;
    if (!window || window.isDestroyed()) return;
    window.page.developerTools.close();
    window.destroy();
  }

  destroyAllWindows(): void {
    // The list is a new array, so destroying windows doesn't disturb the loop.
    for (const { windowName } of this.#openStates()) this.destroyWindow(windowName);
  }

  setTheme(theme: Appearance): void {
    // The theme manager has to know the new theme before it is applied to the windows.
    this.themeManager.setTheme(theme);
    this.#applyTheme();
  }

  setDevToolsActive(isActive: boolean): void {
    // Asking for what is already set changes nothing, so tools that the user has closed by hand
    // are not opened again.
    if (isActive === this.devToolsCurrentlyActive) return;
    this.devToolsCurrentlyActive = isActive;
    for (const { window } of this.#openStates()) this.#updateDevTools(window);
  }

  setDevToolsDocking(isDocked: boolean): void {
    if (isDocked === this.dockDevToolsToHostWindow) return;
    this.dockDevToolsToHostWindow = isDocked;
    // With the tools off, the choice is just remembered. Open ones have to be closed first, since
    // `docked` is given on opening.
    if (!this.devToolsCurrentlyActive) return;
    for (const { window } of this.#openStates()) {
      window.page.developerTools.close();
      this.#updateDevTools(window);
    }
  }

  setPersistentInactivityResetEnabled(isEnabled: boolean): void {
    this.persistentInactivityResetEnabled = isEnabled;
  }

  /**
   * Makes the window if there is none, because the new behaviour has to be attached to one. The
   * mode is compared after the wait, so a change made meanwhile is taken into account. Mode and
   * behaviour manager are replaced together, as later showing and hiding use whatever manager the
   * state holds.
   */
  async setWindowMode(name: WindowName, mode: WindowMode): Promise<void> {
    const call = `setWindowMode(${mode}) for ${name}`;
    log.debug(call);
    const state = await this.getWindowState(name);
    if (mode === state.windowMode) {
      log.debug(`${call} - already in this mode, ignoring`);
      return;
    }
    state.windowMode = mode;
    state.behaviorManager = createBehaviorManager(this.host, mode);
    state.behaviorManager.attach(state.window);
  }

  calculateWindowMode(name: WindowName): WindowMode {
    switch (name) {
      case 'pelloc-persistent':
        return this.persistentWindowMode;
      case 'pelloc-launcher':
        return 'MODAL';
      default:
        // `satisfies never` stops compilation when a name is added without a case; the throw is
        // for names that arrive unchecked at run time.
        throw new WindowError(`Unknown window name: ${name satisfies never}`);
    }
  }

  /**
   * Hands over the state itself, because the reports keep the time of the last showing in it and
   * compare against it. Without a state nothing is reported.
   */
  async handleLogForeground(name: WindowName, reason: string): Promise<void> {
    const state = this.windows[name];
    if (state) await reportForeground(state, reason);
  }

  async handleLogBackground(name: WindowName, reason: string): Promise<void> {
    const state = this.windows[name];
    if (state) await reportBackground(state, reason);
  }

  /**
   * Leaves out names without a state or window. The main window stays first, in the order of
   * `windows`.
   */
  #openStates(): OpenWindowState[] {
    return Object.values(this.windows).filter((state) => state !== undefined && isOpen(state));
  }

  #applyTheme(): void {
    for (const { window } of this.#openStates()) this.themeManager.applyThemeToWindow(window);
  }

  #updateDevTools({ page }: HostWindow): void {
    if (!this.devToolsCurrentlyActive) page.developerTools.close();
    else page.developerTools.open({ docked: this.dockDevToolsToHostWindow });
  }
}
