import { IdbKeyValueStore } from './idb-key-value-store.ts';
import { createMemoryKeyValueStore, type KeyValueStore } from './memory-key-value-store.ts';
import { isFullDisk } from './object-store.ts';

export interface ResilientStoreOptions {
  /** Whether a text may be kept in memory while the database can't. All may when it isn't said. */
  shouldUseFallbackStoreForKey?: (key: string) => boolean;
  /** Hears of the first failure only. */
  onError?: (failure: { operation: keyof KeyValueStore; error: unknown }) => void;
}

/** One for the whole page. */
const shared = new IdbKeyValueStore();

/**
 * A store that never fails: once the database does, a store in memory takes its place. A full disk is
 * cleared once, and the database goes on. What was stored before can't be read from memory.
 */
export function createResilientKeyValueStore(
  { shouldUseFallbackStoreForKey: mayKeep = () => true, onError }: ResilientStoreOptions = {},
  primary: KeyValueStore = shared,
): KeyValueStore {
  const memory = createMemoryKeyValueStore();
  let isDisabled = false;
  let isErrorReported = false;
  let hasClearStarted = false;
  let isClearing = false;

  const clearOnce = async () => {
    if (hasClearStarted) return;
    hasClearStarted = true;
    isClearing = true;
    try {
      await primary.clear();
    } catch {
      isDisabled = true;
    } finally {
      isClearing = false;
    }
  };

  async function guard<Result>(
    operation: keyof KeyValueStore,
    run: () => Promise<Result>,
    fallback: () => Promise<Result>,
  ): Promise<Result> {
    if (isDisabled || isClearing) return fallback();
    try {
      return await run();
    } catch (error) {
      if (isFullDisk(error)) void clearOnce();
      else isDisabled = true;
      if (!isErrorReported) onError?.({ operation, error });
      isErrorReported = true;
      return fallback();
    }
  }

  return {
    get: (key) =>
      guard(
        'get',
        () => primary.get(key),
        async () => (mayKeep(key) ? memory.get(key) : ''),
      ),
    multiGet: (keys) =>
      guard(
        'multiGet',
        () => primary.multiGet(keys),
        () => Promise.all(keys.map(async (key) => (key && mayKeep(key) ? memory.get(key) : ''))),
      ),
    has: (key) =>
      guard(
        'has',
        () => primary.has(key),
        async () => mayKeep(key) && memory.has(key),
      ),
    set: (key, value, lifetimeSeconds) =>
      guard(
        'set',
        () => primary.set(key, value, lifetimeSeconds),
        async () => {
          if (mayKeep(key)) await memory.set(key, value, lifetimeSeconds);
        },
      ),
    delete: (key) =>
      guard(
        'delete',
        () => primary.delete(key),
        async () => {
          if (mayKeep(key)) await memory.delete(key);
        },
      ),
    clear: () => guard('clear', () => primary.clear(), memory.clear),
    size: () => guard('size', () => primary.size(), memory.size),
  };
}
