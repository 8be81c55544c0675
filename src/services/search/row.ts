import type { WorkerRow } from '../start-row.ts';

/** Searches everywhere at once. */
export const searchWorkerRow: WorkerRow<undefined> = {
  worker: 'search',
  importModule: () => import('./worker.ts'),
  parameters: () => undefined,
};
