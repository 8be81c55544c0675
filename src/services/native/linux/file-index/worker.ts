import { readlinkSync } from 'node:fs';
import { constants, setPriority } from 'node:os';
import { basename } from 'node:path';
import { isMainThread } from 'node:worker_threads';
import { tagged } from '#runtime/logging/logger.ts';
import { startService } from '#runtime/service-starter.ts';
import { type FileIndexOptions, startFileIndexService } from './start-file-index-service.ts';

const log = tagged('native/linux/file-index');

/** Main function of the worker that indexes files. */
export default async function startFileIndexWorker(options: FileIndexOptions): Promise<void> {
  if (!isMainThread) yieldToOthers();
  await startService('pelloc-file-index', () => startFileIndexService(options), 'nonFatal');
}

/** Gives this thread, not the whole process, only the time that nobody else on the machine wants. */
function yieldToOthers(): void {
  try {
    const thread = Number(basename(readlinkSync('/proc/thread-self')));
    setPriority(thread, constants.priority.PRIORITY_LOW);
  } catch (error) {
    log.warnLocal('Files are indexed with normal priority', error);
  }
}
