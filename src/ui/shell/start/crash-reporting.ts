import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { startCrashReporting } from '#runtime/errors/crash-reporting.ts';
import { ErrorIgnorePatterns } from '#runtime/errors/ignore-patterns.ts';
import { isLauncherWindow } from './window-kind.ts';

/** The makers learn of this page's crashes where the build names an address for them. */
export function setUpCrashReporting(): void {
  const { NETWORK, TESSEL, RESIZE_OBSERVER } = ErrorIgnorePatterns;
  startCrashReporting({ ignoreErrors: [...NETWORK, ...TESSEL, ...RESIZE_OBSERVER] });
  crashReporterClient.setTag('window_name', isLauncherWindow ? 'Launcher' : 'Persistent');
}
