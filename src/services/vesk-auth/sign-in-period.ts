import { buildSettings } from '#runtime/build-settings.ts';

/**
 * The time between a sign-in and the next one or the sign-out. Work of one period may not change
 * the next: a request under way could otherwise bring back the tokens or the account of a user who
 * has left. So it keeps the signal from its start and looks at it right before it writes.
 */
export class SignInPeriod {
  #current = new AbortController();

  /** Aborted when the present period ends. */
  get signal(): AbortSignal {
    return this.#current.signal;
  }

  /** Signal for one request: also aborted when that takes too long. */
  requestSignal(): AbortSignal {
    const limit = AbortSignal.timeout(buildSettings.signInRequestTimeLimitMs);
    return AbortSignal.any([this.signal, limit]);
  }

  /** Ends the present period, and with it its requests and timers, and begins the next one. */
  end(): void {
    this.#current.abort();
    this.#current = new AbortController();
  }
}
