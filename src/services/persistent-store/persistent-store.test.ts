/*
 * Exercises the persistent store from its raw calls up to the key-value helper and the two storage
 * adapters, against one test cloud that all tests share. Tests keep apart by using a fresh object
 * key each, and the cloud's faults simulate refusals and hanging calls. Settings, globals and
 * faults that a test changes are put back after it.
 */
import { Code } from '@connectrpc/connect';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { ValueType } from '#schemas/persistent-store.ts';
import { type ApiRun, startApi } from '#services/hvk-api/testing/start-api.ts';
import type { PersistentStoreMethods } from './contract.ts';
import { persistentStoreKeyValue } from './key-value.ts';
import { PersistentStoreError } from './persistent-store-error.ts';
import {
  createMigratingPersistentStoreStorage,
  createPersistentStoreStorage,
} from './storage-adapter.ts';

vi.setConfig({ testTimeout: 60_000 });

const service = '/web-grpc/2/vesk_persistent_store.VeskPersistentStore' as const;
/**
 * Remembered before any test shortens it, so that `afterEach` can restore it.
 */
const usualLimit = buildSettings.storeTimeLimitMs;

let run: ApiRun;
/** As another process calls it. */
let store: PersistentStoreMethods;
/** Each test has an object of its own. */
let objectKey: string;

beforeAll(async () => {
  run = await startApi();
  store = run.api.grpc.persistentStore;
});
afterAll(() => run[Symbol.asyncDispose]());
beforeEach(() => {
  // Objects left behind by earlier tests can't interfere, so most tests don't delete theirs.
  objectKey = crypto.randomUUID();
});
// Runs after a failed test too, so a fault that wasn't used up or a stubbed global doesn't reach
// the next one.
afterEach(async () => {
  Object.assign(buildSettings, { storeTimeLimitMs: usualLimit });
  vi.unstubAllGlobals();
  await run.cloud.control.clearFaults();
});

const text = (key: string, value: string) => ({ key, value, valueType: ValueType.STRING });

/** The one value that a storage keeps. */
async function readItem(): Promise<unknown> {
  // Asks the cloud rather than a storage, and so shows what was really saved and not what an
  // adapter holds in memory.
  return persistentStoreKeyValue.getValue(objectKey, 'config');
}

test('an object is written, changed, listed and deleted', async () => {
  expect(await store.getObject({ objectKey })).toBeUndefined();
  // Two keys and two values of one letter each make the 4 bytes expected below.
  const first = await store.putObject({ objectKey, values: [text('a', '1'), text('b', '2')] });
  expect(first).toMatchObject({
    objectKey,
    ownerType: 'user',
    sizeBytes: 4n,
    createdAt: expect.any(Date),
    expiresAt: undefined,
  });
  // The expected revision is the current one, so the write goes through. It keeps `b`, adds `c`
  // and deletes `a` in one step.
  const second = await store.putObject({
    objectKey,
    expectedRevision: first.revision,
    values: [text('c', '3')],
    partialUpdate: true,
    deleteValueKeys: ['a'],
  });
  expect(second.values).toEqual([text('b', '2'), text('c', '3')]);
  expect(second.revision).toBeGreaterThan(first.revision);
  // The whole random key serves as the prefix, so this object alone matches.
  expect(await store.listObjects({ keyPrefix: objectKey })).toEqual({
    objects: [second],
    cursor: objectKey,
    hasMore: false,
  });
  await store.deleteObject({ objectKey });
  // The second time there is nothing to delete, and the call must still settle.
  await store.deleteObject({ objectKey });
  expect(await store.getObjects({ objectKeys: [objectKey] })).toEqual({
    objects: [],
    notFoundKeys: [objectKey],
  });
});

test('a refusal says why, in other processes too', async () => {
  const { revision } = await store.putObject({ objectKey, values: [] });
  // One above the current revision, so it can't match and the write must be refused.
  const late = store.putObject({ objectKey, values: [], expectedRevision: revision + 1n });
  await expect(late).rejects.toBeInstanceOf(PersistentStoreError);
  await expect(late).rejects.toMatchObject({ kind: 'revisionConflict' });
  // The same key 101 times: the length of the list is refused, even though it names a single
  // object.
  const objectKeys = Array<string>(101).fill(objectKey);
  await expect(store.getObjects({ objectKeys })).rejects.toMatchObject({ kind: 'tooManyKeys' });
  await expect(store.putObject({ objectKey: '', values: [] })).rejects.toThrow('needs a key');
});

test('a cloud that never answers fails the call', async () => {
  await run.cloud.control.setFault(`${service}/GetObject`, { kind: 'hang' });
  // Takes effect after the API has started, because the limit is changed on the shared settings
  // object before the call.
  Object.assign(buildSettings, { storeTimeLimitMs: 100 });
  // Turns the rejection into a value so that its `cause` can be examined.
  const failure = await store.getObject({ objectKey }).catch((error: unknown) => error);
  expect(failure).toMatchObject({ cause: { code: Code.DeadlineExceeded } });
});

test('an object as a record keeps the types of its values', async () => {
  const { getValue, setValue, getAll, setAll, deleteValue } = persistentStoreKeyValue;
  expect(await getAll(objectKey)).toBeUndefined();
  // `name` and `count` differ only in type, text "5" against number 5, and must not be mixed up on
  // the way back.
  const record = { name: '5', count: 5, isOpen: false, list: [1, { a: null }], nothing: null };
  await setAll(objectKey, record);
  await setValue(objectKey, 'count', 6);
  // Stored as JSON instead of plain text, yet it reads back as the same string.
  await setValue(objectKey, 'quoted', 'text', { valueType: ValueType.JSON });
  await deleteValue(objectKey, 'list');
  expect(await getAll(objectKey)).toEqual({
    name: '5',
    count: 6,
    isOpen: false,
    nothing: null,
    quoted: 'text',
  });
  expect(await getValue(objectKey, 'list')).toBeUndefined();
  // Undefined can't be encoded, unlike null, which the record above keeps.
  await expect(setValue(objectKey, 'bad', undefined)).rejects.toThrow(TypeError);
});

test('a storage that could not load gives the initial value and asks again', async () => {
  const earlier = createPersistentStoreStorage<string>({ objectKey });
  await earlier.setItem('', 'saved');
  // A second storage, which hasn't loaded anything yet and so has to ask the cloud.
  const storage = createPersistentStoreStorage<string>({ objectKey });
  // Refuses one call only: the first read fails and gives the initial value, and the second gets
  // through. A failed load therefore must not be remembered as the item.
  const fault = { kind: 'refuse', status: 503, tag: 'busy', times: 1 } as const;
  await run.cloud.control.setFault(`${service}/GetObject`, fault);
  expect(await storage.getItem('', 'initial')).toBe('initial');
  expect(await storage.getItem('', 'initial')).toBe('saved');
});

test('what was set counts, whatever the cloud answers late or not at all', async () => {
  const storage = createPersistentStoreStorage<number>({ objectKey });
  const refusal = { kind: 'refuse', status: 503, tag: 'busy', times: 1 } as const;
  await run.cloud.control.setFault(`${service}/PutObject`, refusal);
  // Settles although the cloud refuses this write; the storage goes on answering 1, not the
  // initial 0.
  await storage.setItem('', 1);
  expect(await storage.getItem('', 0)).toBe(1);

  await storage.setItem('', 2);
  const next = createPersistentStoreStorage<number>({ objectKey });
  // Begins before the two writes and isn't awaited. The cloud holds 2 at this point, but the load
  // must answer 4, the value set last.
  const loading = next.getItem('', 0);
  await Promise.all([next.setItem('', 3), next.setItem('', 4)]);
  expect(await loading).toBe(4);
  expect(await next.getItem('', 0)).toBe(4);
  // The later of two simultaneous writes must also be the one that ends up in the cloud.
  expect(await readItem()).toBe(4);
});

/** A page's local storage. */
function stubLocalStorage(values: Record<string, string>): Map<string, string> {
  const entries = new Map(Object.entries(values));
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => entries.get(key) ?? null,
    setItem: (key: string, value: string) => void entries.set(key, value),
    removeItem: (key: string) => void entries.delete(key),
  });
  // The live map, not a copy, so tests can watch what the storage writes and removes.
  return entries;
}

// The entry under the current key wins over the legacy one. Entries are JSON, so `"new"` with its
// quotes becomes the plain text new.
test.each([
  [{ now: '"new"', before: '"old"' }, 'new'],
  [{ before: '"old"' }, 'old'],
])('an item moves from %j', async (values, item) => {
  const local = stubLocalStorage(values);
  const storage = createMigratingPersistentStoreStorage<string>({
    objectKey,
    localStorageKey: 'now',
    legacyLocalStorageKey: 'before',
    keepLocalStorageBackup: false,
  });
  expect(await storage.getItem('', 'initial')).toBe(item);
  // Clearing the page's entries may finish after `getItem` has answered, so this waits. Both keys
  // must go, not just the one that was read.
  await vi.waitFor(() => expect(local.size).toBe(0), { timeout: 30_000 });
  expect(await readItem()).toBe(item);
});

test('a removed item does not come back from the page', async () => {
  const local = stubLocalStorage({ before: '"old"' });
  // Doesn't turn the backup off, and the page keeps a copy under the current key, as the check
  // after `setItem` shows.
  const options = { objectKey, localStorageKey: 'now', legacyLocalStorageKey: 'before' };
  const storage = createMigratingPersistentStoreStorage<string>(options);
  expect(await storage.getItem('', 'initial')).toBe('old');
  await storage.setItem('', 'new');
  expect(local.get('now')).toBe('"new"');
  // Has to clear the page's entries as well as the cloud's value, or the next read would find the
  // old item and move it again.
  await storage.removeItem('');
  expect(await storage.getItem('', 'initial')).toBe('initial');
  expect(local.size).toBe(0);
});

test('while the cloud is away, the copy of the page serves and nothing moves', async () => {
  stubLocalStorage({ now: '"copy"' });
  const fault = { kind: 'refuse', status: 503, tag: 'busy', times: 1 } as const;
  await run.cloud.control.setFault(`${service}/GetObject`, fault);
  const options = { objectKey, localStorageKey: 'now' };
  const storage = createMigratingPersistentStoreStorage<string>(options);
  // The failed load falls back to the page's copy before the initial value.
  expect(await storage.getItem('', 'initial')).toBe('copy');
  // The fault was used up by the read above, so this one reaches the cloud and shows that the copy
  // wasn't written there.
  expect(await store.getObject({ objectKey })).toBeUndefined();
});
