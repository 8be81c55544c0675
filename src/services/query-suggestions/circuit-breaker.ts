/** Failures in a row after which the cloud is left alone. */
const mostFailures = 3;
/** Milliseconds until somebody may try again. */
const restMs = 5 * 60_000;

/** Keeps questions of one kind from a cloud that has just failed to answer several of them. */
export class CircuitBreaker {
  readonly #failures = new Map<string, { count: number; lastMs: number }>();

  isOpen(key: string): boolean {
    const { count = 0, lastMs = 0 } = this.#failures.get(key) ?? {};
    return count >= mostFailures && Date.now() - lastMs < restMs;
  }

  record(key: string, hasSucceeded: boolean): void {
    if (hasSucceeded) {
      this.#failures.delete(key);
      return;
    }
    const count = (this.#failures.get(key)?.count ?? 0) + 1;
    this.#failures.set(key, { count, lastMs: Date.now() });
  }

  reset(): void {
    this.#failures.clear();
  }
}
