import type { QueryClient } from '@tanstack/react-query';
import { stackDetailKeys } from './stack-detail-keys.ts';

/**
 * Who wants to hear of changes of which stack. There is one listener to the client for all of them:
 * pages have a reader in each row.
 */
export class DetailListeners {
  readonly #client: QueryClient;
  readonly #listeners = new Map<string, Set<() => void>>();
  #unwatch: (() => void) | undefined;

  constructor(client: QueryClient) {
    this.#client = client;
  }

  /** Tells the listener of each change of one stack. Returns what ends that. */
  add(shareId: string, listener: () => void): () => void {
    this.#unwatch ??= this.#client.getQueryCache().subscribe(({ type, query }) => {
      if (query.queryKey.length !== 2 || query.queryKey[0] !== stackDetailKeys.all[0]) return;
      if (type !== 'updated' && type !== 'removed' && type !== 'added') return;
      for (const tell of this.#listeners.get(String(query.queryKey[1])) ?? []) tell();
    });
    const listeners = this.#listeners.get(shareId) ?? new Set();
    this.#listeners.set(shareId, listeners.add(listener));
    return () => {
      listeners.delete(listener);
      if (listeners.size === 0 && this.#listeners.get(shareId) === listeners) {
        this.#listeners.delete(shareId);
      }
    };
  }
}
