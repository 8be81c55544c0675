import { nativeParameters } from '../native/row.ts';
import type { WorkerRow } from '../start-row.ts';
import type { SearchWorkerParameters } from './worker.ts';

/** Searches everywhere at once, and by itself this machine and what was found before. */
export const searchWorkerRow: WorkerRow<SearchWorkerParameters> = {
  worker: 'search',
  importModule: () => import('./worker.ts'),
  parameters: (surroundings) => ({
    wharlDbPath: surroundings.pathOf('localIndex'),
    native: nativeParameters(surroundings),
  }),
};
