/** Milliseconds. What has changed since then is found soon enough. */
const lifetimeMs = 15 * 60_000;
const sweepIntervalMs = 5 * 60_000;
const mostEntries = 1000;

/** What the cloud has just answered, for users who come back to an earlier query. */
export class TypeaheadResultsCache<Results> {
  readonly #entries = new Map<string, { results: Results; expiry: number }>();
  readonly #sweeper = setInterval(() => this.clearExpired(), sweepIntervalMs);

  constructor() {
    // Nobody waits for it.
    this.#sweeper.unref?.();
  }

  get(key: string): Results | undefined {
    const entry = this.#entries.get(key);
    if (!entry || entry.expiry > Date.now()) return entry?.results;
    this.#entries.delete(key);
    return undefined;
  }

  /** Forgets the oldest entry when there are too many. */
  set(key: string, results: Results): void {
    this.#entries.delete(key);
    const [oldest] = this.#entries.keys();
    if (this.#entries.size >= mostEntries && oldest !== undefined) this.#entries.delete(oldest);
    this.#entries.set(key, { results, expiry: Date.now() + lifetimeMs });
  }

  clearExpired(): void {
    for (const key of this.#entries.keys()) this.get(key);
  }

  flush(): void {
    this.#entries.clear();
  }

  dispose(): void {
    clearInterval(this.#sweeper);
  }
}
