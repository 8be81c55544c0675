import type { ServiceName } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { type ServiceFailureLevel, startService } from '#runtime/service-starter.ts';

/** A service of this process, or a worker that offers one. */
export type Row<Surroundings> = (ServiceRow<Surroundings> | WorkerRow<Surroundings>) & {
  /** Whether the rows that follow in its group wait until it has started. */
  isAwaited?: boolean;
};

interface ServiceRow<Surroundings> {
  service: ServiceName;
  level: ServiceFailureLevel;
  /** Stays away when this one, further up, couldn't start. */
  needs?: ServiceName;
  start(surroundings: Surroundings): unknown;
}

interface WorkerRow<Surroundings> {
  worker: string;
  start(surroundings: Surroundings): unknown;
}

export function awaited<Surroundings>(row: Row<Surroundings>): Row<Surroundings> {
  return { ...row, isAwaited: true };
}

/** Each group one after the other, all groups of a phase side by side. */
export type Phase<Surroundings> = readonly (readonly Row<Surroundings>[])[];

const log = tagged('main/registry');

/**
 * Starts the phases in their order. Fails when a service does that is fatal and awaited. Others are
 * waited for only until the time limit has passed: the user wants to begin.
 */
export async function startPhases<Surroundings>(
  phases: readonly Phase<Surroundings>[],
  surroundings: Surroundings,
  timeLimitMs: number,
): Promise<void> {
  const started = new Map<string, Promise<unknown>>();
  const { promise: timeIsUp, resolve } = Promise.withResolvers<void>();
  const timer = setTimeout(resolve, timeLimitMs);

  const start = async (row: Row<Surroundings>): Promise<unknown> => {
    if ('worker' in row) return row.start(surroundings);
    if (row.needs && !(await started.get(row.needs))) return undefined;
    return startService(row.service, () => row.start(surroundings), row.level);
  };
  const startGroup = async (group: readonly Row<Surroundings>[]) => {
    for (const row of group) {
      const name = 'worker' in row ? row.worker : row.service;
      const starting = start(row);
      started.set(name, starting);
      if (!row.isAwaited) {
        starting.catch((error: unknown) => log.errorRemoteNoPii('%s did not start', name, error));
      } else if ('level' in row && row.level !== 'fatal') await Promise.race([starting, timeIsUp]);
      else await starting;
    }
  };

  try {
    for (const groups of phases) await Promise.all(groups.map(startGroup));
  } finally {
    clearTimeout(timer);
  }
}
