/*
 * Offers the worker table to other processes through the mesh: its records, once or as a stream,
 * and a way to crash a worker by name.
 */
import { firstValueFrom } from 'rxjs';
import { provide } from '#mesh/services.ts';
import type { WorkerHealthService } from '#services/worker-health/contract.ts';
import { requestCrash, workerRecords$ } from './worker-table.ts';

export function provideWorkerHealthService(): Readonly<WorkerHealthService> {
  return provide(
    'pelloc-worker-health',
    {
      // Resolves without waiting for a change, because the table's stream replays its latest list.
      getWorkerHealth: () => firstValueFrom(workerRecords$),
      listenForWorkerHealth: () => workerRecords$,
      crashWorker: async (workerName) => requestCrash(workerName),
    },
    { dependencies: [] },
  );
}
