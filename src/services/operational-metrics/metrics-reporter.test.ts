/*
 * Checks when MetricsReporter sends its queue and what happens when sending fails, with fake
 * timers in place of real waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { MetricsReporter } from './metrics-reporter.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

function createReporter() {
  const callApiV2 = vi.fn(async () => ({}));
  const environment = { buildChannel: 'production', platform: 'linux', version: '1' } as const;
  const reporter = new MetricsReporter({ environment, api: { callApiV2 } });
  const add = () => reporter.counter({ ns: 'search', name: 'hit' }, 1);
  return { reporter, callApiV2, add };
}

test('metrics are sent when none has come for a while, and not later than at the limit', async () => {
  const { callApiV2, add } = createReporter();
  const { metricsQuietMs, metricsWaitLimitMs } = buildSettings;
  add();
  // One millisecond short of the quiet time. The next metric restarts the wait, so nothing is sent
  // until a full quiet time has passed after it.
  await vi.advanceTimersByTimeAsync(metricsQuietMs - 1);
  add();
  await vi.advanceTimersByTimeAsync(metricsQuietMs - 1);
  expect(callApiV2).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(callApiV2).toHaveBeenCalledOnce();

  // Metrics come at half the quiet time, so the quiet wait keeps restarting and the wait limit has
  // to cause the second request.
  for (let waited = 0; waited < metricsWaitLimitMs; waited += metricsQuietMs / 2) {
    add();
    await vi.advanceTimersByTimeAsync(metricsQuietMs / 2);
  }
  expect(callApiV2).toHaveBeenCalledTimes(2);
});

test('metrics that do not arrive are given up', async () => {
  const { reporter, callApiV2, add } = createReporter();
  callApiV2.mockRejectedValue(new Error('offline'));
  add();
  const flushed = reporter.flush();
  // The pauses between attempts run on fake timers, so awaiting the flush before advancing them
  // would hang.
  await vi.advanceTimersByTimeAsync(60_000);
  await flushed;
  const attempts = callApiV2.mock.calls.length;
  expect(attempts).toBeGreaterThan(1);

  await reporter.flush();
  // The failed metrics left the queue when the first flush began, so this flush has nothing to
  // send.
  expect(callApiV2).toHaveBeenCalledTimes(attempts);
});
