import { deleteDB, openDB } from 'idb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { IdbKeyValueStore } from './idb-key-value-store.ts';
import { createMemoryKeyValueStore, type KeyValueStore } from './memory-key-value-store.ts';
import { createResilientKeyValueStore } from './resilient-key-value-store.ts';

const database = new IdbKeyValueStore();
// Only `Date` is faked, so expiry can be moved by hand while real timers, such as the limit on
// deleting the database, go on running.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());
const pass = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000);

test('a database without our records is made anew, and texts live as long as they should', async () => {
  await deleteDB('HavlundKeyValueStore');
  // Opened without an upgrade step, version 1 exists but has no object store. The first
  // transaction therefore fails, and the database has to be deleted and created again.
  (await openDB('HavlundKeyValueStore', 1)).close();
  await database.multiSet(
    [
      ['a', '1'],
      ['b', '2'],
    ],
    60,
  );
  await database.set('c', '3');
  expect(await database.multiGet(['c', 'x', 'a'])).toEqual(['3', '', '1']);
  // Three texts, and two more records that hold the expiry of `a` and `b`.
  expect([await database.size(), await database.rawSize()]).toEqual([3, 5]);
  pass(30);
  // Without a lifetime it stays from now on.
  await database.set('b', '4');
  // 30 + 31 = 61 seconds have passed, more than the 60 that `a` was given.
  pass(31);
  expect([await database.get('a'), await database.has('a')]).toEqual(['', false]);
  expect(await database.vacuum()).toEqual([
    ['b', '4'],
    ['c', '3'],
  ]);
  expect([...(await database.rawMap()).keys()]).toEqual(['b', 'c']);
  await database.delete('b');
  expect(await database.keys()).toEqual(['c']);
});

test('a slow update loses no change that is made meanwhile', async () => {
  await database.set('list', 'a');
  const seen: string[] = [];
  const updated = await database.update('list', async (current) => {
    seen.push(current);
    // Changes the value between the read and the write of the first round, so the updater must run
    // again with `a,b`.
    if (seen.length === 1) await database.set('list', 'a,b');
    return `${current},c`;
  });
  expect([seen, updated, await database.get('list')]).toEqual([['a', 'a,b'], 'a,b,c', 'a,b,c']);
});

test.each([
  ['UnknownError', false],
  ['QuotaExceededError', true],
])(
  'after a failure of kind %s memory serves; back in the database: %s',
  async (name, comesBack) => {
    const stored = createMemoryKeyValueStore();
    await stored.set('old', 'stored');
    const failing = vi.fn(async () => {
      throw new DOMException('', name);
    });
    const primary: KeyValueStore = { ...stored, set: failing, clear: vi.fn(stored.clear) };
    const onError = vi.fn();
    const store = createResilientKeyValueStore(
      { onError, shouldUseFallbackStoreForKey: (key) => key !== 'refused' },
      primary,
    );
    expect(await store.get('old')).toBe('stored');
    // Both writes start before either has failed, so two failures arrive and one report is
    // expected.
    await Promise.all([store.set('a', '1'), store.set('refused', '2')]);
    expect(onError).toHaveBeenCalledExactlyOnceWith({
      operation: 'set',
      error: expect.any(DOMException),
    });
    expect(primary.clear).toHaveBeenCalledTimes(comesBack ? 1 : 0);
    // Takes effect because the resilient store looks `set` up on `primary` at each call.
    primary.set = stored.set;
    await store.set('b', '3');
    expect(await stored.get('b')).toBe(comesBack ? '3' : '');
    if (!comesBack) expect(await store.multiGet(['', 'refused', 'a'])).toEqual(['', '', '1']);
  },
);
