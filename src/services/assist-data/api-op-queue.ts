import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('ApiOpQueue');

/** Gets the last known value and gives the next one. */
export type ApiOp<Value> = (current: Value | undefined) => Promise<Value | undefined>;

/**
 * The calls to the cloud about one item: one at a time, and of those that wait only the last, which
 * gets what the one before it has given. So many quick changes cost two calls.
 */
export class ApiOpQueue<Value> {
  #current: Value | undefined;
  #isRunning = false;
  #waiting: ApiOp<Value> | undefined;
  #isStopped = false;

  constructor(current: Value | undefined) {
    this.#current = current;
  }

  /** A failure is logged; the value stays as it was. */
  addOp(op: ApiOp<Value>): void {
    this.#waiting = op;
    if (!this.#isRunning) void this.#run();
  }

  /** Whatever is under way runs to its end unheard. */
  stop(): void {
    this.#isStopped = true;
    this.#waiting = undefined;
  }

  async #run(): Promise<void> {
    this.#isRunning = true;
    while (this.#waiting) {
      const op = this.#waiting;
      this.#waiting = undefined;
      try {
        const result = await op(this.#current);
        if (this.#isStopped) void log.debug('queue has been stopped, skipping result');
        else this.#current = result;
      } catch (error) {
        void log.errorRemoteNoPii('error handling API op', error);
      }
    }
    this.#isRunning = false;
  }
}
