/*
 * Holds texts in a `Map`, each with the second at which it expires, and follows the same expiry
 * rule as the database store. Reads pass through one function that drops a due entry first. The
 * methods share a closure and don't use `this`, so they can be spread or handed on alone.
 */
import { nowInSeconds } from './idb-key-value-store.ts';

/** What stores of texts have in common. A missing text is "". */
export interface KeyValueStore {
  get(key: string): Promise<string>;
  multiGet(keys: readonly string[]): Promise<string[]>;
  has(key: string): Promise<boolean>;
  /** Kept for ever without a lifetime. */
  set(key: string, value: string, lifetimeSeconds?: number): Promise<void>;
  delete(key: string): Promise<void>;
  clear(): Promise<void>;
  size(): Promise<number>;
}

/** Forgets everything with the page. */
export function createMemoryKeyValueStore(): KeyValueStore {
  const entries = new Map<string, { value: string; expiresAtSec: number }>();
  const read = (key: string) => {
    const entry = entries.get(key);
    // The expiry second itself is already too late: 60 seconds from second 1000 ends at 1060.
    if (entry && entry.expiresAtSec <= nowInSeconds()) entries.delete(key);
    return entries.get(key)?.value ?? '';
  };
  return {
    get: async (key) => read(key),
    multiGet: async (keys) => keys.map(read),
    has: async (key) => read(key) !== '',
    async set(key, value, lifetimeSeconds = 0) {
      const expiresAtSec =
        lifetimeSeconds > 0 ? nowInSeconds() + lifetimeSeconds : Number.MAX_SAFE_INTEGER;
      // An empty text reads like a missing one, so it isn't kept or counted.
      if (value) entries.set(key, { value, expiresAtSec });
      else entries.delete(key);
    },
    async delete(key) {
      entries.delete(key);
    },
    clear: async () => entries.clear(),
    async size() {
      // Reading each key drops the expired ones before the count.
      for (const key of [...entries.keys()]) read(key);
      return entries.size;
    },
  };
}
