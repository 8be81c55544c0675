/** A worker for tests. Its service is the one of the module, in a mesh node of its own. */
import { runWorker } from '../run-worker.ts';
import main from './test-worker-module.ts';

runWorker(main);
