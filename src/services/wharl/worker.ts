/*
 * Starts the service inside the worker, loading the engine within the start function, so a failed
 * load counts as a failed start of a service marked nonFatal.
 */
import { startService } from '#runtime/service-starter.ts';
import { loadWharlEngine } from './load-engine.ts';
import { startWharlService } from './start-wharl-service.ts';

export interface WharlWorkerParameters {
  wharlDbPath: string;
}

/** Main function of the worker that searches by meaning. */
export default async function startWharlWorker({
  wharlDbPath,
}: WharlWorkerParameters): Promise<void> {
  const start = async () =>
    startWharlService({ openEngine: await loadWharlEngine(), path: wharlDbPath });
  await startService('wharl', start, 'nonFatal');
}
