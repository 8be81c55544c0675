import type { WorkerMain } from '#runtime/worker/bootstrap.ts';

export type ImportWorkerModule<Parameters = never> = () => Promise<{
  default: WorkerMain<Parameters>;
}>;

/**
 * The module of each worker, by the worker's name: its default export starts the worker's service.
 * Each is loaded in its own thread, or in the main process in single-threaded mode.
 */
export const workerModules = {
  auth: () => import('#services/vesk-auth/worker.ts'),
  'hvk-api': () => import('#services/hvk-api/worker.ts'),
} satisfies Record<string, ImportWorkerModule>;
