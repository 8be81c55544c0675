/*
 * Tells the starter of workers how to run the indexer: its module is loaded only on demand, and
 * its options come from the host's values.
 */
import type { WorkerRow } from '../../../start-row.ts';
import { findUserFolders } from '../../row.ts';
import type { FileIndexOptions } from './start-file-index-service.ts';

/** Indexes the user's files, where the system doesn't. */
export const fileIndexWorkerRow: WorkerRow<FileIndexOptions> = {
  worker: 'file-index',
  importModule: () => import('./worker.ts'),
  parameters: ({ host, pathOf, workerBoot }) => ({
    workerBoot,
    path: pathOf('fileIndex'),
    userFolders: findUserFolders(host),
  }),
};
