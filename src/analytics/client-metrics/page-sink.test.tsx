/*
 * Follows one page from its first reporter to the request that reaches the cloud, with the sink
 * held in a global variable. It checks that later callers get the same sink, that local mode cuts
 * off the metrics but not the sink, and that the answer of the cloud ends up in the local storage.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { QepPipelineMetrics } from '#analytics/events/pipeline-metrics.ts';
import { makeExceptionReporter } from '#analytics/events/report-exception.ts';
import { getMetricsReporter, getSinkSingleton } from './page-sink.ts';
import type { RecordRequest } from './record-request.ts';

beforeEach(() => {
  // The real one also holds what other tests have left.
  const items = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, value: string) => void items.set(key, value),
  });
});
afterEach(() => {
  // The sink would otherwise outlive the test, and the next one would get it with the old options.
  globalThis.sinkSingleton = undefined;
  globalThis.ORVELL_LOCALMODE = undefined;
  vi.unstubAllGlobals();
});

test('all users of a page share its sink, unless its host wants no metrics', async () => {
  const requests: RecordRequest[] = [];
  const sdk = {
    async clientMetricsRecord(request: RecordRequest) {
      requests.push(request);
      return { result: { publication_interval_seconds: 3600 } };
    },
  };
  const options = {
    sdk,
    exceptionReporter: makeExceptionReporter(),
    identifierFactory: () => 'here',
    originKind: 'qep-client',
  };
  const reporter = getMetricsReporter(options);
  // The options differ, yet the first call has already made the sink.
  const sink = getSinkSingleton({ fetch });
  const recordSpan = vi.spyOn(sink, 'recordSpan');
  new QepPipelineMetrics(reporter).recordQueueSize(3);
  expect(recordSpan).toHaveBeenCalledTimes(1);
  expect(sink.getOriginId()).toBe('here');

  globalThis.ORVELL_LOCALMODE = true;
  // This reporter writes to a sink that does nothing, so the count stays at 1.
  new QepPipelineMetrics(getMetricsReporter(options)).recordQueueSize(3);
  expect(recordSpan).toHaveBeenCalledTimes(1);

  await expect.poll(() => requests).toMatchObject([{ trigger: { '.tag': 'trigger_heartbeat' } }]);
  // The answer has been applied as a configuration and written to the cache.
  await expect.poll(() => localStorage.getItem('zeph-sink-cache')).toBeTruthy();
});
