/*
 * Records at a fixed interval what the main process, the pages of two windows and the worker
 * threads use. Each run fetches the metrics of all processes and the pids of the pages together,
 * then matches them by pid. Worker threads have no pid of their own, so a separate meter measures
 * them.
 */
import type { Host } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { registerPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';
import { getLiveWorkers } from '../workers/worker-table.ts';
import { installDurationBucket, readInstallTime } from './install-time.ts';
import { createWorkerMeter } from './worker-usage.ts';

export interface ProcessUsageOptions {
  diagnostics: Pick<Host['diagnostics'], 'processMetrics'>;
  /** Remembers when this installation first ran. */
  store: KvNamespace;
}

const INTERVAL_MS = 60_000;

const cpu = createMetrics('cpu');
const memory = createMetrics('memory');

/** Measures again and again how much of the machine our processes and worker threads use. */
export function startProcessUsageLogging({ diagnostics, store }: ProcessUsageOptions): void {
  // Not awaited here, so that the start doesn't wait for the store. All runs share this promise,
  // which doesn't reject when the store fails: the current time takes its place.
  const installTime = readInstallTime(store);
  // One meter for all runs, since it keeps the last sample of each worker. A new one in each run
  // would find nothing to compare with and give 0 percent.
  const measureWorkers = createWorkerMeter();

  registerPeriodicJob('pelloc/process-usage-logging', INTERVAL_MS, true, async () => {
    const elapsedMs = Date.now() - (await installTime);
    // Chosen anew in each run: 20 minutes after the installation it is '15-60m', an hour after it
    // '60m+'.
    const bucket = { installDurationBucket: installDurationBucket(elapsedMs) };
    const [measured, ...pages] = await Promise.all([
      diagnostics.processMetrics(),
      findPage('pelloc-persistent', 'renderer'),
      findPage('pelloc-launcher', 'renderer-launcher'),
    ]);
    for (const { pid, tags } of [
      { pid: process.pid, tags: { process: 'main' } },
      ...pages.flat(),
    ]) {
      const usage = measured.find((metrics) => metrics.pid === pid);
      // A page can end between the two queries; then nothing is recorded for it, rather than a
      // zero.
      if (!usage) continue;
      cpu.recordStatRemote('usage', usage.cpuPercent, { ...tags, ...bucket });
      cpu.recordStatRemote('idleWakeupsPerSecond', usage.idleWakeupsPerSecond, tags);
      memory.recordStatRemote('workingSet', usage.memoryKb, { process: tags.process });
    }
    for (const { workerName, cpuPercent, memoryKb } of await measureWorkers(getLiveWorkers())) {
      // The threads run inside the main process, so its numbers already contain theirs; don't add
      // them up.
      const tags = { process: 'worker', workerName };
      cpu.recordStatRemote('usage', cpuPercent, { ...tags, ...bucket });
      memory.recordStatRemote('workingSet', memoryKb, tags);
    }
  });
}

/** Nothing while the window has no page. */
async function findPage(name: WindowName, process: string) {
  const windows = getp('pelloc-window');
  const [pid, activity] = await Promise.all([windows.getPID(name), windows.getActivityState(name)]);
  return pid === undefined ? [] : [{ pid, tags: { process, activity } }];
}
