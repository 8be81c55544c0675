/*
 * The worker's module is imported only when importModule is called; its one parameter is the
 * localIndex path.
 */
import type { WorkerRow } from '../start-row.ts';
import type { WharlWorkerParameters } from './worker.ts';

/** Finds documents by their meaning. */
export const wharlWorkerRow: WorkerRow<WharlWorkerParameters> = {
  worker: 'wharl',
  importModule: () => import('./worker.ts'),
  parameters: ({ pathOf }) => ({ wharlDbPath: pathOf('localIndex') }),
};
