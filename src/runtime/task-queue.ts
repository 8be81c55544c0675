/**
 * Runs only so many tasks at a time, in the order in which they were added. For tasks with priorities, or
 * that can be withdrawn, there is `p-queue`, which is much larger.
 */
export class TaskQueue {
  readonly #mostAtOnce: number;
  /** Each begins a task. */
  readonly #waiting: (() => void)[] = [];
  #running = 0;

  constructor(mostAtOnce: number) {
    this.#mostAtOnce = mostAtOnce;
  }

  /** Tasks that haven't begun. */
  get size(): number {
    return this.#waiting.length;
  }

  /** Settles as the task does. */
  async add<Result>(task: () => Result | PromiseLike<Result>): Promise<Result> {
    if (this.#running < this.#mostAtOnce) this.#running += 1;
    else await new Promise<void>((begin) => this.#waiting.push(begin));
    try {
      return await task();
    } finally {
      const beginNext = this.#waiting.shift();
      // It takes this one's place: nobody may come between.
      if (beginNext) beginNext();
      else this.#running -= 1;
    }
  }
}
