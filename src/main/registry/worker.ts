/*
 * Turns the description of a worker into a row that startPhases can run.
 */
import type { Surroundings, WorkerRow } from '#services/start-row.ts';
import { startWorker } from '../workers/start-worker.ts';
import type { Row } from './start-rows.ts';

/** The row that starts this worker. */
export function worker<Parameters>({
  worker: name,
  importModule,
  parameters,
  youngMemoryMB,
}: WorkerRow<Parameters>): Row<Surroundings> {
  return {
    worker: name,
    // The parameters are worked out only when the row starts, because they are made from the
    // surroundings, which the description doesn't have yet.
    start: (surroundings) =>
      startWorker(name, {
        importModule,
        parameters: parameters(surroundings),
        youngMemoryMB,
        joinMesh: true,
        openWindows: surroundings.host.windows,
      }),
  };
}
