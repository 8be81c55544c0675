import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { flushLogs } from '#runtime/logging/configure.ts';
import { flushMetrics } from '#runtime/metrics/metrics.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

/**
 * Brings home what this process still holds, before it ends. Never fails, and gives up after a time:
 * the user has already left.
 */
export async function shutDown(limitMs = buildSettings.shutdownTimeLimitMs): Promise<void> {
  const flushed = Promise.allSettled([
    // Handed over, they still wait for others to be sent with them.
    flushMetrics().then(() => getp('operational-metrics').flush()),
    flushLogs(),
  ]);
  await withTimeLimit(flushed, limitMs).catch(() => undefined);
}
