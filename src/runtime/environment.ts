import type { EnvironmentContext, Surface, VeskExperience } from './environment-context.ts';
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

// These four take an environment or a build channel.

export function isProductionValue(value: string | undefined): boolean {
  return value === 'production';
}

export function isStagingValue(value: string | undefined): boolean {
  return value === 'staging';
}

export function isDevelopmentValue(value: string | undefined): boolean {
  return value === 'development';
}

export function isTestValue(value: string | undefined): boolean {
  return value === 'test';
}

/** Whether developers run the application, who want to learn of mistakes at once. */
export function isDevelopmentRun(): boolean {
  const { environment, buildChannel } = environmentContext ?? {};
  return isDevelopmentValue(environment) || isDevelopmentValue(buildChannel);
}

/** For whoever knows only two systems. Keys and windows of Linux are most like those of Windows. */
export function getNearestPlatform(): 'darwin' | 'win32' {
  return environmentContext?.platform === 'darwin' ? 'darwin' : 'win32';
}

/** Whether the interface runs in this application's own windows. */
export function isNativeDesktopExperience(): boolean {
  return isExperience('desktop', 'vesk_native');
}

/** Whether another desktop application hosts the interface. */
export function isEmbeddedDesktopExperience(): boolean {
  return isExperience('desktop', 'vesk_embedded', 'vesk_chat_only', 'vesk_unified_entry_point');
}

/** Whether the interface is a web site of its own. */
export function isNativeWebExperience(): boolean {
  return isExperience('web', 'vesk_native');
}

/** Whether another web page holds the interface. */
export function isEmbeddedWebExperience(): boolean {
  return isExperience('web', 'vesk_embedded');
}

export function isUnifiedEntryPoint(): boolean {
  return environmentContext?.veskExperience === 'vesk_unified_entry_point';
}

/** `isUnifiedEntryPoint` where a flag has to allow it as well. */
export function isUnifiedEntryPointWith(flag: boolean | undefined): boolean {
  return Boolean(flag) && isUnifiedEntryPoint();
}

function isExperience(surface: Surface, ...experiences: VeskExperience[]): boolean {
  return (
    environmentContext?.surface === surface &&
    experiences.includes(environmentContext.veskExperience)
  );
}

/**
 * Whether this page stands in the user's own browser because the application has no display. No keys call up
 * windows there.
 */
export function isWithoutDisplay(): boolean {
  return Reflect.get(globalThis, 'IS_WITHOUT_DISPLAY') === true;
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
