import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-conversation');
/** Milliseconds. Whoever opens the history just after the window needs no other list. */
const pauseMs = 5000;

/** Looks for what the user has done on other devices, once for all windows that ask at the same time. */
export class OtherDevices {
  readonly #compare: () => Promise<void>;
  #running: Promise<void> | undefined;
  #lastLook = Number.NEGATIVE_INFINITY;

  constructor(compare: () => Promise<void>) {
    this.#compare = compare;
  }

  /** Never fails. A look that has failed is no look. */
  look(): Promise<void> {
    if (performance.now() - this.#lastLook < pauseMs) return this.#running ?? Promise.resolve();
    this.#running ??= this.#compare()
      .then(
        () => {
          this.#lastLook = performance.now();
        },
        (error: unknown) => log.warnRemoteNoPii('Other devices could not be followed', error),
      )
      .finally(() => {
        this.#running = undefined;
      });
    return this.#running;
  }
}
