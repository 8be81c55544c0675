import { isMainThread } from 'node:worker_threads';
import { startService } from '#runtime/service-starter.ts';
import { type FileIndexOptions, startFileIndexService } from './start-file-index-service.ts';
import { yieldToOthers } from './yield-to-others.ts';

/** Main function of the worker that indexes files. */
export default async function startFileIndexWorker(options: FileIndexOptions): Promise<void> {
  if (!isMainThread) yieldToOthers();
  // Where the application has one thread, it starts no other.
  const workerBoot = isMainThread ? undefined : options.workerBoot;
  const start = () => startFileIndexService({ ...options, workerBoot });
  await startService('pelloc-file-index', start, 'nonFatal');
}
