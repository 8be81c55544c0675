import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { crashReporterClient, setCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { createWaitingCrashReporter } from '#runtime/errors/waiting-crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isLauncherWindow } from './window-kind.ts';

const log = tagged('crash-reporting');
const waiting = createWaitingCrashReporter();

/** From now on failures are kept for the makers, who get them once the page has been drawn. */
export function setUpCrashReporting(): void {
  setCrashReporterClient(waiting);
  crashReporterClient.setTag('vesk_app', 'pelloc');
  crashReporterClient.setTag('window_name', isLauncherWindow ? 'Launcher' : 'Persistent');
}

/** To be called after the first drawing. Loads and sends nothing where the build names no collector. */
export async function startSendingCrashes(dsn = buildSettings.crashReportDsn): Promise<void> {
  if (!dsn) return;
  try {
    const { startPageCrashClient } = await import('./page-crash-client.ts');
    const { version = 'unknown', buildChannel } = getEnvironmentContext() ?? {};
    const client = startPageCrashClient({ dsn, release: `pelloc-production@${version}` });
    waiting.handOver(client);
    setCrashReporterClient(client);
    const { setUpSessionRecording } = await import('./session-recording.ts');
    await setUpSessionRecording(buildChannel === 'development');
  } catch (error) {
    log.warnRemoteNoPii('The makers learn of no crashes', error);
  }
}
