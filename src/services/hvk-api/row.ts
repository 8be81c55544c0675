import type { WorkerRow } from '../start-row.ts';
import type { ApiWorkerParameters } from './worker.ts';

/** Calls the cloud for everybody. */
export const apiWorkerRow: WorkerRow<ApiWorkerParameters> = {
  worker: 'hvk-api',
  importModule: () => import('./worker.ts'),
  parameters: ({ pathOf, tokenKey }) => ({ sqlitedb: pathOf('database'), tokenKey }),
};
