/*
 * Collects metrics in a queue and sends them to the API as one request. Each added metric restarts
 * a short timer, while a deadline set by the first one in the queue keeps a steady flow from
 * delaying the request forever. A flush, by timer or by hand, takes the whole queue, tries a few
 * times to send it, and drops it if that fails.
 */
import { buildSettings } from '#runtime/build-settings.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MetricRecord, MetricTags } from '#runtime/metrics/metric-record.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { type QueuedMetric, toMetricsRequest } from './metrics-request.ts';

export interface MetricsReporterOptions {
  environment: Pick<EnvironmentContext, 'buildChannel' | 'platform' | 'version'>;
  api: Pick<ApiClient, 'callApiV2'>;
}

const log = tagged('client-metrics');

/** Brings metrics to the cloud, many at a time. */
export class MetricsReporter {
  private readonly options: MetricsReporterOptions;
  private queue: QueuedMetric[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Latest time to send what waits, on the clock of `performance.now()`. */
  private deadline = 0;

  constructor(options: MetricsReporterOptions) {
    this.options = options;
  }

  counter(metric: MetricRecord['metric'], value: number, tags?: MetricTags): void {
    this.add('counter', metric, value, tags);
  }

  stats(metric: MetricRecord['metric'], value: number, tags?: MetricTags): void {
    this.add('histogram', metric, value, tags);
  }

  /** Sends all that waits. Never fails: what doesn't arrive is lost. */
  async flush(): Promise<void> {
    // A flush by hand replaces the planned one, so the timer is stopped.
    clearTimeout(this.timer);
    const metrics = this.queue;
    // The queue is swapped before anything is awaited: metrics added during the request go into
    // the next batch, and no metric is sent by two flushes.
    this.queue = [];
    if (metrics.length === 0) return;
    if (buildSettings.logsMetrics) {
      log.debugLocal('Flushing metrics to server', JSON.stringify(metrics, null, 2));
    }
    const { environment, api } = this.options;
    const request = toMetricsRequest(metrics, environment);
    try {
      // Single failed attempts stay out of the log through the empty logError; the catch below
      // logs the final failure once.
      const { debug_infos = [] } = await retryWithBackoff(
        () => api.callApiV2('clientMetricsRecord', request, 'app'),
        { numAttempts: 3, backoff: new Backoff(1000, 10_000), logError: () => {} },
      );
      if (debug_infos.length > 0) {
        const text = 'Client metrics reporting has debug_infos response: ';
        log.warnRemoteNoPii(text, debug_infos);
      }
    } catch (error) {
      log.warnRemoteNoPii('Failed to report client metrics', error);
    }
  }

  private add(
    kind: QueuedMetric['kind'],
    { ns, name }: MetricRecord['metric'],
    value: number,
    tags?: MetricTags,
  ): void {
    const now = performance.now();
    // Only the first metric of a batch sets the deadline; if later ones moved it, it would limit
    // nothing.
    if (this.queue.length === 0) this.deadline = now + buildSettings.metricsWaitLimitMs;
    // Whole seconds, rounded down, from the wall clock; the deadline uses `performance.now()`,
    // which changes of the system time don't move.
    const timestampSec = Math.floor(Date.now() / 1000);
    this.queue.push({ kind, name: `${ns}/${name}`, timestampSec, value, tags });
    clearTimeout(this.timer);
    // If the quiet time were 5 s and the limit 30 s, a metric 28 s after the first would wait 2 s,
    // not 5. Past the deadline the delay is negative, which setTimeout treats as no wait.
    const delay = Math.min(buildSettings.metricsQuietMs, this.deadline - now);
    this.timer = setTimeout(() => void this.flush(), delay);
  }
}
