import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('service-conversation');

/** Writes the latest value, at once after a quiet time and else once in each interval. */
export class ThrottledSaver<Value> {
  readonly #write: (value: Value) => Promise<void>;
  readonly #intervalMs: number;
  #waiting: { value: Value } | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #lastWrite = Number.NEGATIVE_INFINITY;
  #writing: Promise<void> = Promise.resolve();

  constructor(write: (value: Value) => Promise<void>, intervalMs: number) {
    this.#write = write;
    this.#intervalMs = intervalMs;
  }

  save(value: Value): void {
    this.#waiting = { value };
    const delay = Math.max(0, this.#lastWrite + this.#intervalMs - performance.now());
    this.#timer ??= setTimeout(() => void this.flush(), delay);
  }

  /** Writes what waits. Resolves when everything is written; the next value is another try. */
  flush(): Promise<void> {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    const waiting = this.#waiting;
    if (!waiting) return this.#writing;
    this.#waiting = undefined;
    this.#lastWrite = performance.now();
    this.#writing = this.#write(waiting.value).catch((error: unknown) => {
      log.errorRemoteNoPii('Failed to save a conversation', error);
    });
    return this.#writing;
  }
}
