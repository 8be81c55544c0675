import { CloudError } from '../cloud-error.ts';

/** Milliseconds between two pieces of a text. */
const usualPauseMs = 30;

/** How fast agents work. Whoever is pausing follows a change at once. */
export class Pace {
  #pauseMs = usualPauseMs;
  #heldMethod = '';
  readonly #waiting = new Set<() => void>();

  /**
   * With a method, agents stop right after they have sent such a message, until the pace is set again:
   * tests then find them in the middle of it however slow the machine is.
   */
  set(pauseMs = usualPauseMs, heldMethod = ''): void {
    if (!(pauseMs >= 0)) throw new CloudError('bad_request', 400, { reason: 'A pause is a time' });
    this.#pauseMs = pauseMs;
    this.#heldMethod = heldMethod;
    for (const wake of this.#waiting) wake();
  }

  /** `length` counts in pieces of text. Fails when the signal aborts. */
  async pause(length: number, signal: AbortSignal): Promise<void> {
    const start = performance.now();
    signal.throwIfAborted();
    for (;;) {
      const leftMs = start + this.#pauseMs * length - performance.now();
      if (leftMs <= 0) return;
      await this.#wait(signal, leftMs);
    }
  }

  async holdAfter(method: string, signal: AbortSignal): Promise<void> {
    while (this.#heldMethod === method) await this.#wait(signal);
  }

  /** Waits until the time is over or the pace changes. */
  async #wait(signal: AbortSignal, milliseconds?: number): Promise<void> {
    const { promise, resolve, reject } = Promise.withResolvers<void>();
    const giveUp = () => reject(signal.reason);
    signal.addEventListener('abort', giveUp);
    // Longer times than a timer can hold end early, and the caller looks again.
    const timer =
      milliseconds === undefined ? undefined : setTimeout(resolve, Math.min(milliseconds, 1e9));
    this.#waiting.add(resolve);
    try {
      await promise;
    } finally {
      this.#waiting.delete(resolve);
      clearTimeout(timer);
      signal.removeEventListener('abort', giveUp);
    }
  }
}
