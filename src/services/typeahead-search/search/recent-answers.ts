import { cleanQueryTrieNode, findResults, type QueryTrie, updateQueryTrie } from './query-trie.ts';

/** Milliseconds. What has changed since then is found soon enough. */
const lifetimeMs = 15 * 60_000;
const sweepIntervalMs = 5 * 60_000;
const mostResults = 1000;
/** Characters. Each has a place of its own in memory, and nobody types a pasted text again. */
const longestQuery = 200;

/**
 * What the cloud has found lately, by the beginnings of the queries: whoever looks for something again
 * sees it with the first letters. Lives in memory only.
 */
export class RecentAnswers<Result extends { uuid: string }> {
  /** Answers in the order in which they came. */
  readonly #results = new Map<
    string,
    { result: Result; expiry: number; queries: ReadonlySet<string> }
  >();
  readonly #queries: QueryTrie = new Map();
  readonly #sweeper = setInterval(() => this.clearExpired(), sweepIntervalMs);

  constructor() {
    // Nobody waits for it.
    this.#sweeper.unref?.();
  }

  remember(query: string, results: readonly Result[]): void {
    if (query.length > longestQuery) return;
    const expiry = Date.now() + lifetimeMs;
    for (const result of results) {
      const queries = this.#results.get(result.uuid)?.queries ?? [];
      this.#results.delete(result.uuid);
      this.#results.set(result.uuid, {
        result,
        expiry,
        queries: new Set([...queries, query.toLowerCase()]),
      });
    }
    const ids = results.map(({ uuid }) => uuid);
    updateQueryTrie(this.#queries, query, ids);
    const excess = this.#results.size - mostResults;
    if (excess > 0) this.#forget([...this.#results.keys()].slice(0, excess));
  }

  /**
   * @param fits Whether a result has to do with the query. Asked only where a longer one has found it, by
   *   words that may not be typed this time.
   */
  recall(query: string, fits: (result: Result) => boolean = () => true): Result[] {
    const now = Date.now();
    const typed = query.toLowerCase();
    return Array.from(findResults(this.#queries, query)).flatMap((id) => {
      const known = this.#results.get(id);
      if (!known || known.expiry <= now) return [];
      return known.queries.has(typed) || fits(known.result) ? known.result : [];
    });
  }

  clearExpired(): void {
    const now = Date.now();
    this.#forget(Array.from(this.#results).flatMap(([id, { expiry }]) => (expiry > now ? [] : id)));
  }

  /** Forgets results that have been deleted since. */
  forget(results: readonly Result[]): void {
    this.#forget(results.map(({ uuid }) => uuid));
  }

  flush(): void {
    this.#results.clear();
    this.#queries.clear();
  }

  #forget(ids: readonly string[]): void {
    for (const id of ids) this.#results.delete(id);
    if (ids.length > 0) cleanQueryTrieNode(this.#queries, new Set(ids));
  }
}
