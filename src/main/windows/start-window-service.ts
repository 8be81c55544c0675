/*
 * Starts the two windows and offers the service that drives them. Settings are read before
 * anything else, because the manager is built from them. The main window is then made without
 * being shown, and at most one window is brought up, as chooseFirstWindow decides. The service is
 * provided after that, so whoever waits for it finds the first showing already done. Tray and
 * menus come last and nobody waits for them.
 */
import type { Host } from '#host/host.ts';
import { getp, provide } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { WindowService } from '#services/pelloc-window/contract.ts';
import { chooseFirstWindow } from './first-window.ts';
import { followWindowSettings } from './follow-window-settings.ts';
import { startWindowChrome, type WindowChromeOptions } from './window-chrome.ts';
import { WindowManager } from './window-manager.ts';
import { WindowMemory } from './window-memory.ts';
import { createWindowService } from './window-service.ts';

export interface WindowServiceOptions extends WindowChromeOptions {
  /** Keeps what the windows remember between runs. */
  store: KvNamespace;
  bridgeScript: string;
  /** Page of the interface that both windows load. */
  initialPath: string;
  /** The user has left the main window for long. */
  onInactivity: () => void;
}

const log = tagged('service/window');

/** Makes the main window, shows it unless this start is to be a silent one, and offers the service. */
export async function startWindowService(options: WindowServiceOptions): Promise<WindowService> {
  const { host, store, bridgeScript, initialPath, onInactivity } = options;
  // One reading of the settings, which serves three times below: to build the manager, to choose
  // the first window and as the argument of followWindowSettings.
  const settings = await getp('settings').listen([
    'enableDarkMode',
    'isDevTools',
    'devToolsDocked',
    'appToNearestWindow',
    'hideAppOnStartup',
    'hideAppOnStartupBecauseJustUpdated',
    'forceOpenAppOnNextStartup',
  ]);
  const wasOpenedAsHidden = await isHiddenLoginItem(host);
  const memory = new WindowMemory(host, store);
  // The theme goes through unconverted, since 0, 1 and 2 are three different appearances. The
  // other settings are just on or off, so Boolean makes plain flags of them.
  const manager = new WindowManager({
    host,
    memory,
    bridgeScript,
    theme: settings.enableDarkMode,
    devToolsActive: Boolean(settings.isDevTools),
    devToolsDocked: Boolean(settings.devToolsDocked),
    followsCursor: Boolean(settings.appToNearestWindow),
  });
  host.app.setActivationPolicy('regular');
  await host.app.whenReady();
  host.app.setDockVisible(true);

  // The states have to exist before a window is asked for by name. The main window alone gets the
  // inactivity callback.
  manager.initWindowState('pelloc-persistent', initialPath, onInactivity);
  manager.initWindowState('pelloc-launcher', initialPath);
  await manager.initWindowWithoutShowing('pelloc-persistent');
  log.infoRemoteNoPii(
    'Persistent window initialized without showing; launcher startup will be deferred until after startup completes',
  );
  const firstWindow = chooseFirstWindow(settings, {
    arguments: host.app.arguments,
    wasOpenedAsHidden,
  });
  if (firstWindow === 'pelloc-persistent') {
    log.infoRemoteNoPii('Showing persistent window on startup');
  }
  // Without a first window the start is a silent one: the main window exists but stays hidden.
  if (firstWindow) await manager.showWindow(firstWindow, 'startup', true);
  // Not awaited, so a store that is slow or fails costs a warning in the log and doesn't hold up
  // the service.
  memory
    .markAsLaunched()
    .catch((error: unknown) => log.warnLocal('This launch was not recorded', error));

  followWindowSettings(manager, settings);
  const service = provide('pelloc-window', createWindowService(manager), {
    // Others may start late or not at all, and without this service there is no application.
    dependencies: ['settings'],
  });
  // Runs on after the service has been returned. If the tray or the menus fail, that is reported
  // and the windows go on working.
  startWindowChrome(manager, options).catch((error: unknown) => {
    const message = 'Failed to initialize post-startup window chrome';
    reportLogOnlyError(ensureErrorObject(error), message);
  });
  return service;
}

async function isHiddenLoginItem(host: Host): Promise<boolean> {
  const { wasOpenedAsHidden } = await host.app.getLoginItemSettings();
  if (wasOpenedAsHidden) {
    log.infoRemoteNoPii('App was opened as hidden login item by the OS');
  }
  return wasOpenedAsHidden;
}
