/*
 * Runs `LargeKvStore`, and on top of it a `CachedStore` with the large object adapter, over a
 * namespace held in a map. Each call of `open` builds a new store on the same texts, so what it
 * returns has been through JSON and not just through the first store's memory.
 */
import { expect, test } from 'vitest';
import { CachedStore } from './cached-store.ts';
import { type KvNamespace, LargeKvStore } from './kv-namespace.ts';
import { largeObjectAdapter } from './large-object-adapter.ts';
import { captureCrashReports } from './testing/capture-crash-reports.ts';

function createNamespace(): KvNamespace {
  const values = new Map<string, unknown>();
  return {
    get: async (key) => values.get(key),
    set: async (key, value) => void values.set(key, value),
    delete: async (key) => void values.delete(key),
    // Undefined while empty, so the first `size()` has to count a missing object as 0.
    getAll: async () => (values.size > 0 ? Object.fromEntries(values) : undefined),
    clear: async () => values.clear(),
  };
}

test('texts by key: a missing one is empty', async () => {
  const namespace = createNamespace();
  const store = new LargeKvStore(namespace);
  expect(await store.size()).toBe(0);

  await store.set('a', 'text', 60);
  await namespace.set('valueless', null);

  expect(await store.multiGet(['b', 'a', 'valueless'])).toEqual(['', 'text', '']);
  expect([await store.has('a'), await store.has('valueless'), await store.has('b')]).toEqual([
    true,
    true,
    false,
  ]);
  expect(await store.size()).toBe(2);
});

test('a whole object under one key, without what JSON can’t hold', async () => {
  const reports = captureCrashReports();
  const texts = new LargeKvStore(createNamespace());
  const open = () => new CachedStore<Record<string, unknown>>(largeObjectAdapter('stacks', texts));
  const store = open();
  const shared = { of: 'two' };
  // `shared` occurs twice side by side, which is no loop, so both are kept. `back` leads to an
  // object that is still being written and is left out.
  const loop: Record<string, unknown> = { first: shared, second: shared, count: 42n };
  loop.self = { back: loop };

  await store.set('loop', loop);
  expect(await open().getAll()).toEqual({
    loop: { first: shared, second: shared, count: 42, self: {} },
  });
  // The trial before the write stays silent about these, so each message comes once.
  expect(reports).toEqual([
    'BigInt converted to number at large-to-kv-store namespace "stacks" at key "count"',
    'Circular reference detected at key "back" in namespace "stacks"',
  ]);

  // 2^53 is one above the largest safe integer. The trial throws before the value enters the
  // cache, so it can't block the next write.
  await expect(store.set('big', 2n ** 53n)).rejects.toThrow(
    'BigInt at key "big" in namespace "stacks" exceeds safe number bounds and cannot be serialized.',
  );
  await store.set('next', 1);
  expect(Object.keys(await open().getAll())).toEqual(['loop', 'next']);

  await store.clear();
  expect(await texts.has('stacks')).toBe(false);
});
