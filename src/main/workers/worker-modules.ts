/*
 * Lets the boot file turn its thread's name into the function that imports the worker's module.
 * Names must match exactly, and a name without a row gives undefined, at which the boot file
 * throws. Finding a row doesn't load its module yet.
 */
import type { ImportWorkerModule } from '#runtime/worker/bootstrap.ts';
import { apiWorkerRow } from '#services/hvk-api/row.ts';
import { fileReaderWorker } from '#services/native/linux/file-index/file-reader.ts';
import { fileIndexWorkerRow } from '#services/native/linux/file-index/row.ts';
import { searchWorkerRow } from '#services/search/row.ts';
import type { WorkerRow } from '#services/start-row.ts';
import { typeaheadWorkerRow } from '#services/typeahead-search/row.ts';

/** All workers: a thread knows only its name and finds its module here. */
const workerRows: readonly Pick<WorkerRow, 'worker' | 'importModule'>[] = [
  apiWorkerRow,
  fileIndexWorkerRow,
  fileReaderWorker,
  searchWorkerRow,
  typeaheadWorkerRow,
];

export function findWorkerModule(name: string): ImportWorkerModule | undefined {
  return workerRows.find(({ worker }) => worker === name)?.importModule;
}
