import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';

/** More waiting tasks than this mean that a store is used faster than the disk accepts. */
const HIGH_LENGTH = 100;

const log = tagged('storage/storage-pqueue');

/**
 * Runs one task at a time, in the order in which they were added. A task may not wait for another
 * one of the same queue: neither would ever end.
 */
export class SerialQueue {
  /** Each begins a task. */
  readonly #waiting: (() => void)[] = [];
  #isBusy = false;

  /** Settles as the task does. */
  async add<Result>(task: () => Result | PromiseLike<Result>): Promise<Result> {
    const { length } = this.#waiting;
    if (length >= HIGH_LENGTH) warnOfLength(length);
    if (this.#isBusy) await new Promise<void>((begin) => this.#waiting.push(begin));
    this.#isBusy = true;
    try {
      return await task();
    } finally {
      const beginNext = this.#waiting.shift();
      // It stays busy until then: nobody may come between.
      if (beginNext) beginNext();
      else this.#isBusy = false;
    }
  }
}

function warnOfLength(length: number): void {
  const message = `[storage/storage-pqueue] high queue length: ${length}`;
  void log.errorRemoteNoPii(message);
  if (hasCrashReporterClient()) crashReporterClient.captureException(new Error(message));
}
