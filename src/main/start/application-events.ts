import type { Host, HostWindow } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { deleteFormerUserData } from '../exit/former-user-data.ts';
import { answerSecondStart } from '../windows/second-start.ts';
import { isApplicationRestarting } from './exit-service.ts';
import { askForInstallLocation } from './install-location.ts';
import { shutDown } from './shut-down.ts';

const log = tagged('main/lifecycle');

/** Milliseconds after which whoever asked for the end by a signal would end us by force. */
const signalTimeLimitMs = 6000;

/** Answers what the desktop tells the application. Returns at once. */
export function followApplicationEvents(host: Host): void {
  const start = async () => {
    await host.app.whenReady();
    log.infoRemoteNoPii("app 'ready' init starting");
    await askForInstallLocation(host);
    followCalls(host);
    await followEnd(host);
  };
  start().catch((error: unknown) => {
    reportNonFatalError(ensureErrorObject(error), 'Failed to follow the desktop');
  });
}

/** The user calls the application up. */
function followCalls({ app }: Host): void {
  app.activate$.subscribe(async ({ hasVisibleWindows }) => {
    logEvent(`app 'activate' event (hasVisibleWindows: ${hasVisibleWindows})`);
    try {
      const windows = getp('pelloc-window');
      if (await windows.shouldShowPersistentOnAppActivate(hasVisibleWindows)) {
        await windows.show('pelloc-persistent', 'activate');
      }
    } catch (error) {
      reportNonFatalError(ensureErrorObject(error), 'Failed to show Vesk after app activate');
    }
  });
  app.secondInstance$.subscribe(async ({ arguments: startArguments }) => {
    // Whoever follows a link of ours decides whether a window is to be seen.
    if (startArguments.some((argument) => argument.startsWith(`${buildSettings.urlScheme}:`)))
      return;
    logEvent("app 'second-instance' event, making window visible");
    try {
      await answerSecondStart(startArguments);
    } catch (error) {
      reportNonFatalError(ensureErrorObject(error), 'Failed to show Vesk after a second start');
    }
  });
}

async function followEnd({ app, shortcuts, windows }: Host): Promise<void> {
  let ending: Promise<void> | undefined;
  let hasShutDown = false;
  let auxiliaryWindow: HostWindow | undefined;

  app.windowAllClosed$.subscribe(() => {
    if (ending || isApplicationRestarting()) return;
    logEvent("app 'window-all-closed' event");
    if (app.platform !== 'darwin' && !isAutomationMode()) app.quit();
  });
  app.beforeQuit$.subscribe(() => {
    logEvent("app 'before-quit' event");
    ending ??= shutDown();
    if (auxiliaryWindow?.isDestroyed() === false) auxiliaryWindow.destroy();
  });
  app.willQuit$.subscribe((event) => {
    logEvent("app 'will-quit' event");
    shortcuts.unregisterAll();
    if (hasShutDown) return;
    // The windows are gone, as the user wants it. What is still under way gets its time.
    event.preventDefault();
    void ending?.then(() => {
      hasShutDown = true;
      app.quit();
    });
  });
  app.quit$.subscribe(() => logEvent("app 'quit' event"));
  // Whoever has signed out and quits may never start the application again.
  app.closed$.subscribe(() => deleteFormerUserData(app.userDataPath));

  if (app.platform !== 'win32' || isAutomationMode()) {
    for (const signal of ['SIGTERM', 'SIGHUP', 'SIGINT'] as const) {
      process.on(signal, () => {
        logEvent(`app ${signal} event received, initiating shutdown`);
        setTimeout(() => app.exit(), signalTimeLimitMs).unref();
        app.quit();
      });
    }
  } else {
    // Windows tells only windows that the session ends, and ours may all be closed.
    auxiliaryWindow = await windows.create({ focusable: false, skipTaskbar: true });
  }
}

/** Lines that only help with the order of events. */
function logEvent(text: string): void {
  if (process.env.VESK_LOG_LIFECYCLE) log.infoRemoteNoPii(text);
}
