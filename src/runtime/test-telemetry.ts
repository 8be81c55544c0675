import { getp } from '#mesh/services.ts';
import { configureLogReporters, flushLogs } from './logging/configure.ts';
import { logLevels } from './logging/log-levels.ts';
import type { LogRecord } from './logging/log-record.ts';
import type { DisplayStat, MetricRecord } from './metrics/metric-record.ts';
import { flushMetrics } from './metrics/metrics.ts';
import { startTestProcess } from './test-process.ts';

/** What a process logged and measured, as the services get it that take it. */
export interface Telemetry {
  readonly lines: LogRecord[];
  readonly counters: MetricRecord[];
  readonly stats: MetricRecord[];
  readonly displayStats: DisplayStat[];
}

/**
 * For tests: collects what this process logs and measures. Once in each test file, because a process
 * sets up its log only once. The returned function answers with all that came since its last call.
 */
export function collectTelemetry(): () => Promise<Telemetry> {
  let telemetry: Telemetry = { lines: [], counters: [], stats: [], displayStats: [] };
  const main = startTestProcess();
  main.provide('logging', {
    getConsoleLogLevel: () => logLevels.silent,
    transport: (records) => void telemetry.lines.push(...records),
    flush: async () => {},
  });
  main.provide('operational-metrics', {
    countersBatch: (records) => void telemetry.counters.push(...records),
    statsBatch: (records) => void telemetry.stats.push(...records),
    batchAddDisplayStat: (records) => void telemetry.displayStats.push(...records),
    getDisplayStats: () => ({}),
  });
  configureLogReporters();

  return async () => {
    // Lines wait for this answer, too.
    await getp('logging').getConsoleLogLevel();
    await new Promise((resolve) => setTimeout(resolve));
    await Promise.all([flushMetrics(), flushLogs()]);
    // Calls of one connection arrive in their order.
    await getp('operational-metrics').getDisplayStats();
    const taken = telemetry;
    telemetry = { lines: [], counters: [], stats: [], displayStats: [] };
    return taken;
  };
}
