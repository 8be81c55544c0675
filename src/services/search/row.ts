import type { WorkerRow } from '../start-row.ts';
import type { SearchWorkerParameters } from './worker.ts';

/** Searches everywhere at once, and by itself what was found before. */
export const searchWorkerRow: WorkerRow<SearchWorkerParameters> = {
  worker: 'search',
  importModule: () => import('./worker.ts'),
  parameters: ({ pathOf }) => ({ wharlDbPath: pathOf('localIndex') }),
};
