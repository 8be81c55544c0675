/*
 * Checks the measurements with real worker threads, while the metrics of processes and the state
 * of windows are made up. The first test lets the periodic job run and compares the recorded
 * stats, including their order. The others call the worker meter and the choice of the bucket
 * directly.
 */
import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { expect, test, vi } from 'vitest';
import { unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { updateWorker } from '../workers/worker-table.ts';
import { installDurationBucket } from './install-time.ts';
import { startProcessUsageLogging } from './log-process-usage.ts';
import { createWorkerMeter } from './worker-usage.ts';

const takeTelemetry = collectTelemetry();

test('processes, windows and workers tell what they use', async () => {
  using windows = startTestProcess();
  windows.provide('pelloc-window', {
    // The launcher gets no pid, so no stats may appear for it.
    getPID: async (name) => (name === 'pelloc-persistent' ? 7 : undefined),
    getActivityState: async () => 'inactive',
  });
  const thread = new Worker('setInterval(() => {}, 1000)', { eval: true });
  await once(thread, 'online');
  updateWorker('search', { thread });
  const use = { type: 'Page', cpuPercent: 12.5, idleWakeupsPerSecond: 3, memoryKb: 2048 } as const;
  const diagnostics = {
    // Pid 8 belongs to neither the main process nor a page, so its numbers must not be recorded.
    processMetrics: async () => [7, 8, process.pid].map((pid) => ({ ...use, pid })),
  };
  const store = (await openKvStorage(':memory:'))('usage');
  startProcessUsageLogging({ diagnostics, store });

  // Stands outside the polled function, so that the stats of several tries add up.
  const stats: unknown[] = [];
  await vi.waitFor(
    async () => {
      for (const { metric, value, tags } of (await takeTelemetry()).stats) {
        stats.push([`${metric.ns}/${metric.name}`, value, tags]);
      }
      // Three for the main process, three for the page and two for the worker.
      expect(stats).toHaveLength(8);
    },
    { timeout: 20_000 },
  );
  unregisterPeriodicJob('pelloc/process-usage-logging');
  await thread.terminate();
  expect(await store.get('installedAtMs')).toBeTypeOf('number');

  // The store starts out empty, so the installation counts as having just happened.
  const installDurationBucket = '0-5m';
  const page = { process: 'renderer', activity: 'inactive' };
  const worker = { process: 'worker', workerName: 'search' };
  // The worker shows 0 percent because its first sample has no earlier one to compare with. Only
  // `cpu/usage` carries the bucket.
  expect(stats).toEqual([
    ['cpu/usage', 12.5, { process: 'main', installDurationBucket }],
    ['cpu/idleWakeupsPerSecond', 3, { process: 'main' }],
    ['memory/workingSet', 2048, { process: 'main' }],
    ['cpu/usage', 12.5, { ...page, installDurationBucket }],
    ['cpu/idleWakeupsPerSecond', 3, page],
    ['memory/workingSet', 2048, { process: 'renderer' }],
    ['cpu/usage', 0, { ...worker, installDurationBucket }],
    ['memory/workingSet', expect.toSatisfy((kb: number) => kb > 100), worker],
  ]);
});

test('a busy worker shows', async () => {
  // Each turn of the timer keeps the thread busy for about 5 ms.
  const spin = 'setInterval(() => { for (const end = Date.now() + 5; Date.now() < end; ); }, 1)';
  const thread = new Worker(spin, { eval: true });
  await once(thread, 'online');
  const measure = createWorkerMeter();
  const workers = new Map([['search', thread]]);
  // Only sets the first sample, from which the polled measurements count.
  await measure(workers);
  await expect
    .poll(async () => (await measure(workers))[0]?.cpuPercent, { timeout: 20_000 })
    .toBeGreaterThan(0);
  await thread.terminate();
  // The ended thread is still in the map, but the meter leaves it out.
  expect(await measure(workers)).toEqual([]);
});

// A negative age, as after the clock was set back, falls into the first bucket. The other numbers
// are the limits, and each belongs to the bucket that begins there.
test.each([
  [-1, '0-5m'],
  [5, '5-15m'],
  [15, '15-60m'],
  [60, '60m+'],
])('%d minutes after the installation', (minutes, bucket) => {
  expect(installDurationBucket(minutes * 60_000)).toBe(bucket);
});
