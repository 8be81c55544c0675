import { isAutomationMode } from '#runtime/automation-mode.ts';

/** Whether the main process runs the workers' modules itself instead of starting threads. */
export function isSingleThreadedMode(): boolean {
  return Boolean(process.env.SINGLE_THREADED_MODE) || isAutomationMode();
}
