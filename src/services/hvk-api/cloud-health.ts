import { ApiResponseError, isApiResponseError, isCloudFault } from '#api/api-response-error.ts';

/** The route that pages ask whether there is a way to the cloud. */
const echoRoute = 'checkApp';

/** Milliseconds. Whoever waits this long for an echo can't work with the cloud. */
const slowestEchoMs = 5000;
/** So many failures in a row, of several routes and none older than this, mean that the cloud fails. */
const failureLimit = 3;
const failureLifetimeMs = 60_000;

/**
 * Whether the cloud works, by what it answers to all calls. One that is slow or broken may still send an
 * echo: that fails then as if the cloud had said so itself, for as long as it lasts. Without a network, or
 * with somebody's sign-in page in the cloud's place, the echo fails by itself.
 */
export class CloudHealth {
  #failures: { routeName: string; at: number }[] = [];
  /** Milliseconds, of the clock of this process. */
  #lastAnswerAt = Number.NEGATIVE_INFINITY;
  /** Whether there was no way to the cloud when it was last asked for an echo. */
  #isAway = false;

  /** Settles as the call does, except for an echo of no worth. */
  async watch<Value>(
    routeName: string,
    signal: AbortSignal,
    call: () => Promise<Value>,
  ): Promise<Value> {
    const isEcho = routeName === echoRoute;
    const startedAt = performance.now();
    try {
      const value = await call();
      if (isEcho) this.#checkEcho(performance.now() - startedAt);
      else this.#noteAnswer();
      return value;
    } catch (failure) {
      if (isEcho && !isApiResponseError(failure)) {
        // Others have got theirs meanwhile, so there is a way.
        if (this.#lastAnswerAt > startedAt) throw slowEcho();
        this.#isAway = true;
      }
      if (!isEcho && !signal.aborted) this.#note(routeName, failure);
      throw failure;
    }
  }

  #note(routeName: string, failure: unknown): void {
    // A refusal shows that it works.
    if (isApiResponseError(failure) && !isCloudFault(failure)) this.#noteAnswer();
    else {
      const failures = [...this.#failures, { routeName, at: performance.now() }];
      this.#failures = failures.slice(-failureLimit);
    }
  }

  #noteAnswer(): void {
    this.#failures = [];
    this.#lastAnswerAt = performance.now();
  }

  #checkEcho(elapsedMs: number): void {
    // What failed without a network says nothing about the cloud.
    if (this.#isAway) this.#failures = [];
    this.#isAway = false;
    if (elapsedMs > slowestEchoMs) throw slowEcho();
    const since = performance.now() - failureLifetimeMs;
    const latest = this.#failures.filter(({ at }) => at > since);
    const routes = new Set(latest.map(({ routeName }) => routeName));
    if (latest.length < failureLimit || routes.size < 2) return;
    throw new ApiResponseError(echoRoute, 503, { error: 'only_echo' });
  }
}

function slowEcho(): ApiResponseError {
  return new ApiResponseError(echoRoute, 504, { error: 'slow' });
}
