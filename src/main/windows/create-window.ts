/*
 * Builds a window from its type's options, a computed size and the remembered place, connects it
 * to the bridge, theme, links and events, and then loads its page. The caller's state object
 * itself gains the window and its timer and is what the promise resolves to. Maximizing, developer
 * tools and the first start of the timer wait for the page. When loading fails, the window is
 * destroyed and the error goes on to the caller.
 */
import type { WindowOptions } from '#host/host.ts';
import { buildSettingsForPages } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { addBridgedWindow } from '../bridge/bridged-windows.ts';
import { launcherArgument } from '../bridge/channels.ts';
import { attachContextMenu } from './context-menu.ts';
import { InactivityTimer } from './inactivity-timer.ts';
import { followLinks } from './page-links.ts';
import { followWindow } from './window-events.ts';
import type { WindowManager } from './window-manager.ts';
import type { WindowPlace } from './window-memory.ts';
import { getWindowTypeOptions } from './window-options.ts';
import { getWindowSize } from './window-size.ts';
import { isLauncher, type OpenWindowState, type WindowState } from './window-state.ts';

const log = tagged('windows/create');

/** Makes a state's window on the desktop, hidden, and waits until it has loaded its page. */
export async function createWindow(
  manager: WindowManager,
  state: WindowState,
): Promise<OpenWindowState> {
  const { host, memory, themeManager } = manager;
  const { windowName, initialPath } = state;
  // The launcher gets no remembered place, so below it is neither positioned from memory nor
  // maximized.
  const place = isLauncher(windowName) ? undefined : await memory.mainWindowPlace();
  // The order of the spreads matters: the width and height of a remembered place replace the
  // computed ones.
  const window = await host.windows.create({
    ...getWindowTypeOptions(windowName),
    ...getWindowSize(host, windowName, { isFirstLaunch: await memory.isFirstLaunch() }),
    ...placeOptions(place),
    ...pageOptions(isLauncher(windowName), host.app.linkAddress !== undefined),
    bridgeScript: manager.bridgeScript,
    backgroundColor: themeManager.backgroundColor,
  });

  // The switch and the callback are read when the time is up, so a change of either also reaches
  // windows that are already open.
  const inactivityTimer = new InactivityTimer(window, () => {
    if (manager.persistentInactivityResetEnabled) state.onInactivity?.();
  });
  // This changes the given state instead of copying it, so whoever holds the state sees the window
  // from here on, even before the page has loaded.
  const open: OpenWindowState = Object.assign(state, { window, inactivityTimer });
  // Everything is in its place before the page loads: the user may call for the window meanwhile.
  addBridgedWindow({ window, isLauncher: isLauncher(windowName) });
  state.behaviorManager.attach(window);
  themeManager.applyThemeToWindow(window);
  window.page.setZoomLimits(1, 1);
  attachContextMenu(host, window);
  followLinks(host, window, state);
  followWindow(manager, open);
  if (!isLauncher(windowName)) memory.followMainWindow(window);
  try {
    await window.load(initialPath);
  } catch (error) {
    // The next caller who needs it gets a new window.
    window.destroy();
    throw error;
  }

  if (place?.isMaximized) window.maximize();
  const isDebugged = manager.devToolsCurrentlyActive;
  log.debug(`Devtools ${isDebugged ? 'active' : 'not active'} for ${windowName}`);
  if (isDebugged) window.page.developerTools.open({ docked: manager.dockDevToolsToHostWindow });
  // A window that is still hidden counts as left from now on. One that was shown during the
  // loading gets no timer here.
  if (!window.isVisible()) inactivityTimer.start();
  return open;
}

/**
 * Without a place the result is empty, so that spreading it leaves the computed size as it is.
 */
function placeOptions(place: WindowPlace | undefined): WindowOptions {
  if (!place) return {};
  const { x, y, width, height } = place.bounds;
  return { position: { x, y }, width, height };
}

/** Arguments and environment for the bridge script. */
function pageOptions(isLauncherPage: boolean, isWithoutDisplay: boolean): WindowOptions {
  const names = [
    'UI_AUTOMATION_MODE',
    'UI_AUTOMATION_DISABLE_INTERPOLATION',
    'PLAYWRIGHT_DISABLE_INTERPOLATION',
    'SINGLE_THREADED_MODE',
  ] as const;
  // Unset variables are left out instead of being passed as undefined, while one set to an empty
  // string is kept.
  const environment = names.flatMap((name) => {
    const value = process.env[name];
    return value === undefined ? [] : [[name, value] as const];
  });
  // The getter below survives the spread in createWindow because that copies only the reference to
  // pageEnvironment. Spreading pageEnvironment itself would read the settings at once.
  return {
    pageArguments: isLauncherPage ? [launcherArgument] : [],
    pageEnvironment: {
      ...Object.fromEntries(environment),
      ...(isWithoutDisplay && { IS_WITHOUT_DISPLAY: 'true' }),
      // Read when the page loads: the address of the cloud may not be known before.
      get VESK_BUILD_SETTINGS() {
        return JSON.stringify(buildSettingsForPages());
      },
    },
  };
}
