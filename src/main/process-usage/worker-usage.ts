import type { Worker } from 'node:worker_threads';

export interface WorkerUsage {
  workerName: string;
  /** Share of one core since the last sample, in percent. */
  cpuPercent: number;
  memoryKb: number;
}

interface Sample {
  /** Milliseconds on the clock of `performance.now()`. */
  at: number;
  cpuUs: number;
}

/** Measures worker threads; each measurement covers the time since the last one. */
export function createWorkerMeter(): (
  workers: ReadonlyMap<string, Worker>,
) => Promise<readonly WorkerUsage[]> {
  const samples = new Map<string, Sample>();

  return async (workers) => {
    const at = performance.now();
    const measure = async ([workerName, worker]: [string, Worker]): Promise<WorkerUsage[]> => {
      try {
        const [{ user, system }, heap] = await Promise.all([
          worker.cpuUsage(),
          worker.getHeapStatistics(),
        ]);
        const sample = { at, cpuUs: user + system };
        const cpuPercent = shareOfCore(samples.get(workerName), sample);
        samples.set(workerName, sample);
        return [{ workerName, cpuPercent, memoryKb: heap.total_physical_size / 1024 }];
      } catch {
        // The worker has just ended.
        return [];
      }
    };
    return (await Promise.all([...workers].map(measure))).flat();
  };
}

/** 0 for a worker that was started again, whose time begins anew. */
function shareOfCore(before: Sample | undefined, now: Sample): number {
  if (!before || now.at <= before.at || now.cpuUs < before.cpuUs) return 0;
  return ((now.cpuUs - before.cpuUs) / ((now.at - before.at) * 1000)) * 100;
}
