/*
 * Sends each record two ways: to the reporter, which passes it on to the cloud, and to an
 * in-memory display for developers. Single metrics are wrapped as batches of one, so both routes
 * see them alike. The calls that name display stats touch the display alone, and clearing it
 * leaves the reporter's queue as it is.
 */
import { provide } from '#mesh/services.ts';
import type { MetricRecord } from '#runtime/metrics/metric-record.ts';
import type { OperationalMetricsService } from './contract.ts';
import { type DisplayChange, DisplayStats } from './display-stats.ts';
import type { MetricsReporter } from './metrics-reporter.ts';

/** Collects the metrics of all processes. */
export function startOperationalMetricsService(
  reporter: Pick<MetricsReporter, 'counter' | 'stats' | 'flush'>,
): Readonly<OperationalMetricsService> {
  const display = new DisplayStats();
  const countersBatch = (records: readonly MetricRecord[]) => {
    for (const { metric, value, tags } of records) reporter.counter(metric, value, tags);
    // A counter's value goes in as `count`, which the display sums, while `statsBatch` passes
    // `stat`, which it lists value by value.
    display.add(records.map((record) => ({ ...toChange(record), count: record.value })));
  };
  const statsBatch = (records: readonly MetricRecord[]) => {
    for (const { metric, value, tags } of records) reporter.stats(metric, value, tags);
    display.add(records.map((record) => ({ ...toChange(record), stat: record.value })));
  };
  return provide(
    'operational-metrics',
    {
      // The spread leaves the `tags` key out when there are none, instead of setting it to
      // undefined.
      counter: (metric, value, tags) => countersBatch([{ metric, value, ...(tags && { tags }) }]),
      stats: (metric, value, tags) => statsBatch([{ metric, value, ...(tags && { tags }) }]),
      countersBatch,
      statsBatch,
      flush: () => reporter.flush(),
      getDisplayStats: () => display.byName,
      addDisplayStat: (name, stat, tags, isRemote) => display.add([{ name, stat, tags, isRemote }]),
      batchAddDisplayStat: (stats) =>
        display.add(
          stats.map(({ metricName, valueMs, isRemote }) => ({
            name: metricName,
            stat: valueMs,
            isRemote,
          })),
        ),
      clearDisplayStats: () => display.clear(),
      displayStatsByNameObservable: () => display.byName$,
    },
    // The log starts late. If it came too late for this service, no metric of the run would arrive.
    { dependencies: [] },
  );
}

/**
 * Joins namespace and name with a slash: `{ ns: 'search', name: 'hit' }` becomes "search/hit".
 * `isRemote` marks what the reporter was given too.
 */
function toChange({ metric, tags }: MetricRecord): DisplayChange {
  return { name: `${metric.ns}/${metric.name}`, tags, isRemote: true };
}
