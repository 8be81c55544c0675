import { readFile } from 'node:fs/promises';
import type { ProcessMetrics } from '../../host.ts';

export type KnownProcess = Pick<ProcessMetrics, 'pid' | 'type'>;

/** Measures processes; each measurement covers the time since the last one. */
export function createProcessMeter(
  processes: () => Promise<readonly KnownProcess[]>,
): () => Promise<readonly ProcessMetrics[]> {
  let last = new Map<number, Usage>();
  return async () => {
    const known = await processes();
    const measured = await Promise.all(
      known.map(async (process) => ({ process, usage: await readUsage(process.pid) })),
    );
    const current = new Map<number, Usage>();
    const metrics: ProcessMetrics[] = [];
    for (const { process, usage } of measured) {
      if (!usage) continue;
      current.set(process.pid, usage);
      metrics.push({
        ...process,
        cpuPercent: shareOfCore(last.get(process.pid), usage),
        memoryKb: usage.memoryKb,
      });
    }
    last = current;
    return metrics;
  };
}

interface Usage {
  /** Tells a process from a later one with the same id. */
  startedAt: number;
  cpuMs: number;
  measuredAtMs: number;
  memoryKb: number;
}

/** The kernel counts in these towards programs, whatever its own clock is. */
const msPerTick = 10;

function shareOfCore(before: Usage | undefined, now: Usage): number {
  if (before?.startedAt !== now.startedAt) return 0;
  const elapsedMs = now.measuredAtMs - before.measuredAtMs;
  return elapsedMs > 0 ? (100 * (now.cpuMs - before.cpuMs)) / elapsedMs : 0;
}

/** Undefined when the process has ended. */
async function readUsage(pid: number): Promise<Usage | undefined> {
  try {
    const [stat, status] = await Promise.all([
      readFile(`/proc/${pid}/stat`, 'utf8'),
      readFile(`/proc/${pid}/status`, 'utf8'),
    ]);
    // The program's name stands in parentheses and may itself hold spaces and parentheses.
    const fields = stat.slice(stat.lastIndexOf(')') + 2).split(' ');
    const field = (numberInManual: number) => Number(fields[numberInManual - 3]);
    const memory = /^VmRSS:\s*(\d+)/m.exec(status)?.[1];
    return {
      startedAt: field(22),
      cpuMs: (field(14) + field(15)) * msPerTick,
      measuredAtMs: performance.now(),
      memoryKb: Number(memory ?? 0),
    };
  } catch {
    return undefined;
  }
}
