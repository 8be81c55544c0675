import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { flushLogs } from '#runtime/logging/configure.ts';
import { flushMetrics } from '#runtime/metrics/metrics.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

/** Work that has begun and must not be cut off by the end. */
const obligations = new Set<Promise<unknown>>();

/** Has the end of this process wait for the work. */
export async function finishBeforeEnd<Value>(work: Promise<Value>): Promise<Value> {
  obligations.add(work);
  try {
    return await work;
  } finally {
    obligations.delete(work);
  }
}

/**
 * Brings home what this process still holds, before it ends. Never fails, and gives up after a time:
 * the user has already left.
 */
export const shutDown = dedupeConcurrentCalls(async (): Promise<void> => {
  const flushed = Promise.allSettled([
    // Handed over, they still wait for others to be sent with them.
    flushMetrics().then(() => getp('operational-metrics').flush()),
    flushLogs(),
  ]);
  await Promise.allSettled([
    withTimeLimit(flushed, buildSettings.shutdownTimeLimitMs),
    withTimeLimit(Promise.allSettled(obligations), buildSettings.logoutTimeLimitMs),
  ]);
});
