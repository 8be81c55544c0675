import type { WorkerRow } from '../start-row.ts';
import type { TypeaheadWorkerParameters } from './worker.ts';

/** Answers every key: nothing else may hold it up. */
export const typeaheadWorkerRow: WorkerRow<TypeaheadWorkerParameters> = {
  worker: 'typeahead',
  importModule: () => import('./worker.ts'),
  parameters: ({ pathOf }) => ({ sqlitedb: pathOf('database') }),
  // Each key goes through thousands of records.
  youngMemoryMB: 12,
};
