/**
 * Every worker thread starts here: bundled code has no other file that could be started. The name of
 * the worker is its `workerData`.
 */
import { enableCompileCache } from 'node:module';
import { workerData } from 'node:worker_threads';
import type { ImportWorkerModule } from './workers/worker-modules.ts';

// Before anything else is loaded, so that it helps with all of it.
enableCompileCache();

const [{ workerModules }, { runWorker }] = await Promise.all([
  import('./workers/worker-modules.ts'),
  import('./workers/run-worker.ts'),
]);
const modules: Readonly<Record<string, ImportWorkerModule>> = workerModules;
const importModule = modules[workerData];
if (!importModule) throw new Error(`There is no worker "${workerData}"`);
const { default: main } = await importModule();
runWorker(main);
