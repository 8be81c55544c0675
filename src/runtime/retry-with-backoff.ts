export interface RetryOptions {
  /** How often it is tried in all: at least once. */
  numAttempts: number;
  backoff: Backoff;
  /** Called after each failure. Throws when there is no use in trying again. */
  logError: (failure: unknown, attempt: number, numAttempts: number, delayMs: number) => void;
  /** Ends the wait for the next attempt. */
  signal?: AbortSignal | undefined;
}

/** Fails as the last attempt did. Attempts are counted from 1. */
export async function retryWithBackoff<Value>(
  run: (attempt: number, numAttempts: number) => Promise<Value>,
  { numAttempts, backoff, logError, signal }: RetryOptions,
): Promise<Value> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      return await run(attempt, numAttempts);
    } catch (failure) {
      logError(failure, attempt, numAttempts, backoff.millis);
      if (attempt >= numAttempts) throw failure;
    }
    await pause(backoff.millis, signal);
    backoff.stepUp();
  }
}

/** A delay that doubles with each step. */
export class Backoff {
  readonly #floorMs: number;
  readonly #ceilingMs: number;
  #millis: number;

  constructor(floorMs: number, ceilingMs: number) {
    this.#floorMs = floorMs;
    this.#ceilingMs = ceilingMs;
    this.#millis = floorMs;
  }

  get millis(): number {
    return this.#millis;
  }

  stepUp(): void {
    this.#millis = Math.min(this.#millis * 2, this.#ceilingMs);
  }

  reset(): void {
    this.#millis = this.#floorMs;
  }
}

function pause(delayMs: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(signal.reason);
    const stop = () => {
      clearTimeout(timer);
      reject(signal?.reason);
    };
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', stop);
      resolve();
    }, delayMs);
    signal?.addEventListener('abort', stop, { once: true });
  });
}
