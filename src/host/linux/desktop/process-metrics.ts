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
        ...rates(last.get(process.pid), usage),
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
  wakeups: number;
  measuredAtMs: number;
  memoryKb: number;
}

/** The kernel counts in these towards programs, whatever its own clock is. */
const msPerTick = 10;

function rates(
  before: Usage | undefined,
  now: Usage,
): Pick<ProcessMetrics, 'cpuPercent' | 'idleWakeupsPerSecond'> {
  const elapsedMs =
    before?.startedAt === now.startedAt ? now.measuredAtMs - before.measuredAtMs : 0;
  if (!before || elapsedMs <= 0) return { cpuPercent: 0, idleWakeupsPerSecond: 0 };
  return {
    cpuPercent: (100 * (now.cpuMs - before.cpuMs)) / elapsedMs,
    idleWakeupsPerSecond: (1000 * (now.wakeups - before.wakeups)) / elapsedMs,
  };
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
    const fact = (name: string) =>
      Number(new RegExp(`^${name}:\\s*(\\d+)`, 'm').exec(status)?.[1] ?? 0);
    return {
      startedAt: field(22),
      cpuMs: (field(14) + field(15)) * msPerTick,
      measuredAtMs: performance.now(),
      wakeups: fact('voluntary_ctxt_switches'),
      memoryKb: fact('VmRSS'),
    };
  } catch {
    return undefined;
  }
}
