import type { ChildProcessGone, HostApp, PageProcessGone } from '#host/host.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { GpuCrashState } from '../graphics-fallback/gpu-crash-state.ts';

type App = Pick<HostApp, 'childProcessGone$' | 'pageProcessGone$' | 'isPackaged' | 'relaunch'>;

/** Crashes of pages after which the application no longer starts again by itself. */
const restartLimit = 10;
/** The count lives in the environment, which a new start takes over from this process. */
const counterName = 'CRASH_RESTART_COUNTER';
/** With this exit code of Windows a page ends when the graphics have failed below it. */
const graphicsExitCode = -1073741205;

const log = tagged('main/crashes');

/**
 * Starts the application again when the process of a page or of the graphics has crashed. Never when
 * run from sources, where developers want to see what happened.
 */
export function followProcessCrashes(
  app: App,
  gpuCrashState: Pick<GpuCrashState, 'recordCrash'>,
): void {
  app.childProcessGone$.subscribe((details) => {
    if (details.type === 'GPU') recoverFromGpuCrash(details, 'child-process-gone');
  });
  app.pageProcessGone$.subscribe((details) => {
    if (details.reason === 'crashed' || details.reason === 'abnormal-exit') recoverPage(details);
  });

  /** True when the application starts again. */
  function recoverFromGpuCrash(
    { reason, exitCode }: Pick<ChildProcessGone, 'reason' | 'exitCode'>,
    event: 'child-process-gone' | 'render-process-gone',
  ): boolean {
    const text = `GPU crash detected via ${event} event (reason: ${reason}, exitCode: ${exitCode})`;
    if (event === 'child-process-gone') log.errorRemoteNoPii(text);
    else log.warnRemoteNoPii(text);
    if (!gpuCrashState.recordCrash(exitCode) || !app.isPackaged) return false;
    log.warnRemoteNoPii(`Restarting app with GPU workarounds after GPU crash detected in ${event}`);
    app.relaunch();
    return true;
  }

  function recoverPage({ reason, exitCode, window }: PageProcessGone): void {
    log.errorRemoteNoPii(`Renderer process crashed (reason: ${reason}, exitCode: ${exitCode}).`);
    const isGpuCrash = exitCode === graphicsExitCode;
    if (isGpuCrash && recoverFromGpuCrash({ reason, exitCode }, 'render-process-gone')) return;
    crashReporterClient.captureException(new Error('Renderer process crashed'), {
      extra: { reason, exitCode, windowId: window.id },
    });
    if (!app.isPackaged) {
      log.infoRemoteNoPii('Not restarting app in dev mode after renderer crash.');
      return;
    }
    const count = Number.parseInt(process.env[counterName] ?? '', 10) || 0;
    if (count >= restartLimit) {
      log.errorRemoteNoPii(`Renderer crashed ${count} times. Not restarting again.`);
      return;
    }
    const next = count + 1;
    log.warnRemoteNoPii(`Restarting app after renderer crash. Restart count: ${next}`);
    app.relaunch({ env: { [counterName]: String(next) } });
  }
}
