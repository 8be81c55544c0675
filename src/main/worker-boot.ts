/**
 * Every worker with services starts here: each file that starts a thread has to be listed for the build. The
 * name of the worker is its `workerData`.
 */
import { workerData } from 'node:worker_threads';
import { keepCompiledCode } from '#runtime/compiled-code.ts';
import { followMachineProxy } from '#runtime/machine-proxy.ts';
import { findWorkerModule } from './workers/worker-modules.ts';

// The cache comes before anything large is loaded, so that it helps with all of it.
keepCompiledCode();
await followMachineProxy();

const importModule = findWorkerModule(workerData);
if (!importModule) throw new Error(`There is no worker "${workerData}"`);
const [{ default: main }, { initWorkerRunner }, { loadTranslationBundles }] = await Promise.all([
  importModule(),
  import('#runtime/worker/bootstrap.ts'),
  import('#i18n/locale-choice.ts'),
]);
initWorkerRunner(main, { loadTranslations: () => loadTranslationBundles() });
