import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { TaskQueue } from '#runtime/task-queue.ts';

/** More waiting tasks than this mean that a store is used faster than the disk accepts. */
const HIGH_LENGTH = 100;

const log = tagged('storage/storage-pqueue');

/**
 * Runs one task at a time, in the order in which they were added. A task may not wait for another
 * one of the same queue: neither would ever end.
 */
export class SerialQueue {
  private readonly tasks = new TaskQueue(1);

  /** Settles as the task does. */
  add<Result>(task: () => Result | PromiseLike<Result>): Promise<Result> {
    if (this.tasks.size >= HIGH_LENGTH) warnOfLength(this.tasks.size);
    return this.tasks.add(task);
  }
}

function warnOfLength(length: number): void {
  const message = `[storage/storage-pqueue] high queue length: ${length}`;
  log.errorRemoteNoPii(message);
  if (hasCrashReporterClient()) crashReporterClient.captureException(new Error(message));
}
