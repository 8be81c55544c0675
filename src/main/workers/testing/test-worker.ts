/** A worker for tests. Its service is the one of the module, in a mesh node of its own. */
import { initWorkerRunner } from '#runtime/worker/bootstrap.ts';
import main from './test-worker-module.ts';

initWorkerRunner(main, {
  loadTranslations: () => Promise.reject(new Error('No texts')),
});
