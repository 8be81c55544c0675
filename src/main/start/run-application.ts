import { setImmediate } from 'node:timers/promises';
import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { crashIfInstalling } from '#services/updater/qvorn-updater.ts';
import { installDevFetchBridge } from '../bridge/dev-fetch-bridge.ts';
import { installDevLogProxy } from '../bridge/dev-log-proxy.ts';
import { startMainCrashReporting } from '../crash-reporting/start-main-crash-reporting.ts';
import { deleteFormerUserData } from '../exit/former-user-data.ts';
import { GpuCrashState } from '../graphics-fallback/gpu-crash-state.ts';
import { followProcessCrashes } from './process-crashes.ts';
import { shutDown } from './shut-down.ts';
import { followUncaughtErrors } from './uncaught-errors.ts';

const log = tagged('main/main');

/** Runs the application: first what catches its failures, then everything else in its order. */
export async function runApplication(host: Host): Promise<void> {
  // The browser starts as soon as anything is waited for here. Then its files are its own, and it can
  // no longer be told how to draw.
  deleteFormerUserData(host.app.userDataPath);
  if (!host.app.isPackaged) {
    installDevLogProxy();
    // Developers want to see where a call came from, across all our layers.
    host.app.setScriptEngineFlags('--stack-trace-limit=50');
  }
  if (process.env.SINGLE_THREADED_MODE) installDevFetchBridge();
  if (!isAutomationMode()) crashIfInstalling();
  startMainCrashReporting();
  followUncaughtErrors();
  const gpuCrashState = new GpuCrashState(host.app);
  gpuCrashState.applyWorkarounds();
  followProcessCrashes(host.app, gpuCrashState);

  let firstPage: Promise<void>;
  try {
    // The browser takes longest to start, and loading all the rest would hold it up.
    await setImmediate();
    // A second start of the application, which ends before this, is quicker without all of that.
    const { startMainProcess } = await import('./start-main-process.ts');
    const started = await startMainProcess(host, gpuCrashState);
    if (started === 'relaunching') return;
    ({ firstPage } = started);
  } catch (error) {
    log.errorRemoteNoPii('error in start()', error);
    await Promise.all([shutDown(), host.app.dropPicture()]);
    const { showStartFailure } = await import('./start-failure.ts');
    await showStartFailure(error, host.app.userDataPath);
    host.app.exit(1);
    return;
  }
  await finishStart(firstPage);
}

/** What nobody waits for at the start. */
async function finishStart(firstPage: Promise<void>): Promise<void> {
  getp('pelloc-timing-bus')
    .markStartupFinished('main', performance.now())
    .catch((error: unknown) => log.warnLocal('The start was not measured', error));
  // Both pages need all processors, and the user waits for the first.
  await firstPage;
  try {
    await getp('pelloc-window').initializeLauncherOnStartup();
  } catch (error) {
    const message = 'Failed to warm launcher window after startup complete';
    reportLogOnlyError(ensureErrorObject(error), message);
  }
}
