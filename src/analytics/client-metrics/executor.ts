import { type Instant, toMilliseconds } from './instant.ts';

export interface Executor {
  /** Runs the callback after each period for as long as it answers true. */
  executeEvery(period: Instant, callback: () => boolean): void;
}

/** Browsers fire timers that are longer than this at once. */
const longestTimerMs = 2 ** 31 - 1;

/** Adds a jitter to each period, so that not all clients call at the same time. */
export class SetTimeoutExecutor implements Executor {
  readonly #jitter: () => Instant;

  constructor(jitter: () => Instant) {
    this.#jitter = jitter;
  }

  executeEvery(period: Instant, callback: () => boolean): void {
    const delayMs = toMilliseconds(period) + toMilliseconds(this.#jitter());
    setTimeout(
      () => {
        if (callback()) this.executeEvery(period, callback);
      },
      Math.min(delayMs, longestTimerMs),
    );
  }
}

export class NoOpExecutor implements Executor {
  executeEvery(): void {}
}
