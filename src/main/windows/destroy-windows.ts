/*
 * Races the window service's own destroy against a time limit. If the service is late or throws,
 * that is logged and the host's windows are destroyed one by one.
 */
import type { HostWindows } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service/window');

/** Ends all windows, by force if their service doesn't do it in time. For the application's end. */
export async function destroyWindowsWithTimeout(windows: HostWindows): Promise<void> {
  const { promise: limit, resolve: giveUp } = Promise.withResolvers<'late'>();
  const timer = setTimeout(giveUp, buildSettings.windowDestroyTimeLimitMs, 'late');
  try {
    const outcome = await Promise.race([getp('pelloc-window').destroy(), limit]);
    // The service was in time, so the loop at the end is skipped.
    if (outcome !== 'late') return;
    log.warnRemoteNoPii('window.destroy() timeout exceeded, manually destroying all windows');
  } catch (error) {
    const message = 'error during window.destroy(), manually destroying all windows';
    log.errorRemoteNoPii(message, error);
  } finally {
    // Runs on the early return too, so the timer never outlives the call.
    clearTimeout(timer);
  }
  for (const window of windows.all()) window.destroy();
}
