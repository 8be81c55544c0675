import type { EnvironmentContext } from './environment-context.ts';
import { crashReporterClient, hasCrashReporterClient } from './errors/crash-reporter.ts';

let environmentContext: EnvironmentContext | undefined;

/** Undefined until this process has got it, early in its start. */
export function getEnvironmentContext(): EnvironmentContext | undefined {
  return environmentContext;
}

/** Called once in each process. */
export function setEnvironmentContext(context: EnvironmentContext): void {
  environmentContext = context;
}

/** Takes an environment or a build channel. */
export function isDevelopmentValue(value: string | undefined): boolean {
  return value === 'development';
}

/** Whether developers run the application, who want to learn of mistakes at once. */
export function isDevelopmentRun(): boolean {
  const { environment, buildChannel } = environmentContext ?? {};
  return isDevelopmentValue(environment) || isDevelopmentValue(buildChannel);
}

/** Whether another desktop application hosts the interface. */
export function isEmbeddedDesktopExperience(): boolean {
  if (environmentContext?.surface !== 'desktop') return false;
  const { veskExperience } = environmentContext;
  return ['vesk_embedded', 'vesk_chat_only', 'vesk_unified_entry_point'].includes(veskExperience);
}

/** Whether this page is the launcher's. Only pages can tell. */
export function getIsLauncher(): boolean {
  if (typeof document !== 'undefined') return Reflect.get(globalThis, 'IS_LAUNCHER') === true;
  if (hasCrashReporterClient()) {
    const message = 'getIsLauncher called in a non-browser environment';
    crashReporterClient.captureException(new Error(message));
  }
  return false;
}
