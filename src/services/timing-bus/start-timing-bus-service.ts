/*
 * Turns durations and window show times into remote statistics. Startup times and named timings go
 * straight to the shared record function; a window opening takes two calls, where the start is
 * kept per process until the finish turns the pair into a duration. Calls out of that order are
 * logged as warnings and don't throw.
 */
import { uptime } from 'node:os';
import { provide } from '#mesh/services.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { TimedProcess } from './contract.ts';
import { uptimeBucket } from './uptime-bucket.ts';

const logger = tagged('timing-bus');
const metrics = createMetrics('timing_bus');

/** Collects how long starts and window openings take, with the version that took so long. */
export function startTimingBusService(
  environment: Pick<EnvironmentContext, 'platform' | 'version' | 'buildChannel'>,
) {
  const { platform, version, buildChannel: channel } = environment;
  // Holds at most one open start for each process, so two windows opening at once in the same
  // process share one entry.
  const showStarts = new Map<TimedProcess, number>();
  const record = (name: string, process: TimedProcess, milliseconds: number) =>
    metrics.recordStatRemote(name, Math.round(milliseconds), {
      process,
      platform,
      version,
      channel,
    });

  return provide(
    'pelloc-timing-bus',
    {
      markStartupFinished: (process, milliseconds) => record('app-startup', process, milliseconds),
      // The uptime goes out as a bucket tag on a count of one, so the exact seconds are not sent.
      recordSystemUptime: () =>
        metrics.recordCountRemote('system_uptime', 1, { uptimeBucket: uptimeBucket(uptime()) }),
      recordTiming: record,
      markWindowShowStart(process, time) {
        // A second start warns but still replaces the first, so the duration runs from the latest
        // one.
        if (showStarts.has(process)) warnOfMisuse(`start for ${process}`, 'a');
        showStarts.set(process, time);
      },
      markWindowShowFinished(process, time) {
        const start = showStarts.get(process);
        // Compared with undefined because 0 is a valid start time. Nothing is recorded without a
        // start.
        if (start === undefined) return warnOfMisuse(`finished for ${process}`, 'no');
        // Removed so that a repeated finish is reported and not measured against the same start
        // again.
        showStarts.delete(process);
        record('window-show', process, time - start);
      },
    },
    { dependencies: ['operational-metrics', 'logging'] },
  );
}

function warnOfMisuse(call: string, previous: 'a' | 'no'): void {
  const problem =
    previous === 'a'
      ? 'but a previous start time was already recorded'
      : 'but no previous start time was recorded';
  logger.warnRemoteNoPii(
    `Window show ${call} was called, ${problem}. This may indicate a bug in how the timing service is being used!`,
  );
}
