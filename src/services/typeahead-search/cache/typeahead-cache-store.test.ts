/*
 * Exercises the cache store on a real database in a temporary folder, new for each test. Opening
 * another store on the same storage plays the part of a restart, so many checks read through a
 * second store to prove that a change was written and not merely held in memory. One test fixes
 * the clock, and the teardown sets it free again.
 */
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type KvStorage, openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import type { UrlShortcutPayload } from '#typeahead/model.ts';
import { TypeaheadCacheStore } from './typeahead-cache-store.ts';

const hour = 3_600_000;
let folder: TemporaryFolder;
let storage: KvStorage;

beforeEach(async () => {
  folder = await temporaryFolder();
  storage = await openKvStorage(join(folder.path, 'test.db'));
});
afterEach(async () => {
  vi.useRealTimers();
  await folder[Symbol.asyncDispose]();
});

/**
 * Without hydrating, the store would know only its initial lists.
 */
async function openStore(): Promise<TypeaheadCacheStore> {
  const store = new TypeaheadCacheStore(storage('typeahead-search-cache'));
  await store.hydrateFromStorage();
  return store;
}

test('what the user typed is remembered once, the newest first, over a restart', async () => {
  const store = await openStore();
  await store.cacheRecentQueries(['old']);
  // The empty text is dropped and the second 'report' is a repeat, but 'Report' differs by case
  // and stays.
  await store.cacheRecentQueries(['report', '', 'Report', 'report']);
  const texts = async () => (await openStore()).all('recent-queries').map(({ query }) => query);
  expect(await texts()).toEqual(['report', 'Report', 'old']);

  const [first] = store.all('recent-queries');
  await store.removeItem('recent-queries', first?.uuid ?? '');
  expect(await texts()).toEqual(['Report', 'old']);

  const many = Array.from({ length: 120 }, (_, index) => `query ${index}`);
  await store.cacheRecentQueries(many);
  // Of 120 queries the first 100 are kept, in the order given.
  expect(await texts()).toEqual(many.slice(0, 100));
});

test('launches count by their age', async () => {
  const now = Date.parse('2026-03-02T10:00:00Z');
  // Only Date is replaced, so real timers still run while the storage is awaited.
  vi.useFakeTimers({ now, toFake: ['Date'] });
  const store = await openStore();
  expect(store.getHits('a')).toBeUndefined();
  // An inherited property of plain objects must not pass for a launched row.
  expect(store.getHits('constructor')).toBeUndefined();
  // The limits are inclusive: an age of one hour counts in last1h, one millisecond more only from
  // last4h on. Thirty hours falls within three days, and 200 hours is past the 168 of seven days.
  for (const age of [200 * hour, 30 * hour, hour + 1, hour])
    await store.registerHit('a', now - age);
  expect((await openStore()).getHits('a')).toEqual({
    history: { last1h: 1, last4h: 2, last8h: 2, last1d: 2, last3d: 3, last7d: 3 },
    mostRecentMs: now - hour,
  });
  // Only the latest launches count, and of the latest rows.
  for (let index = 0; index < 25; index++) await store.registerHit('a', now);
  // The 25 new launches have pushed out the older ones, as a row keeps no more than 25.
  expect(store.getHits('a')?.history?.last7d).toBe(25);
  // With 'a' this makes 201 rows, one over the limit. The latest launch of 'a' is at now, before
  // that of b0 at now + 1, so 'a' is forgotten.
  for (let index = 0; index < 200; index++) await store.registerHit(`b${index}`, now + index + 1);
  expect(store.getHits('a')).toBeUndefined();
  expect(store.getHits('b0')).toBeDefined();
});

test('a command that is used again comes first', async () => {
  const store = await openStore();
  const shortcut = (uuid: string) => ({ uuid, timestamp: 0 }) as UrlShortcutPayload;
  for (const uuid of ['a', 'b', 'a']) await store.addURLShortcutToCache(shortcut(uuid));
  expect(store.all('url-shortcuts').map(({ uuid }) => uuid)).toEqual(['a', 'b']);
  // The given timestamp of 0 was replaced by the time of adding.
  expect(store.all('url-shortcuts')[0]?.timestamp).toBeGreaterThan(0);
});

test('the latest interactions with each section are kept', async () => {
  const store = await openStore();
  for (let timestamp = 1; timestamp <= 12; timestamp++) {
    await store.trackSectionInteraction(undefined, { timestamp });
  }
  const [sections] = (await openStore()).all('section-tracking');
  // All twelve are counted, though only the ten latest are kept. Interactions without a section go
  // under '__none__'.
  expect(sections?.__none__?.count).toBe(12);
  expect(sections?.__none__?.recentTracks.map(({ timestamp }) => timestamp)).toEqual([
    12, 11, 10, 9, 8, 7, 6, 5, 4, 3,
  ]);
  expect(sections?.find?.count).toBe(0);
});

test('cleared parts begin anew, also after a restart', async () => {
  const store = await openStore();
  await store.registerHit('a');
  await store.saveMetadata({ lastOmniboxRecommendationsSyncMs: 5 });
  // Not awaited: memory is empty at once, so the record written for 'b' no longer holds 'a'.
  store.clear('hit-tracking');
  expect(store.getHits('a')).toBeUndefined();
  await store.registerHit('b');
  const next = await openStore();
  expect([next.getHits('a'), next.getHits('b')]).toEqual([undefined, expect.anything()]);

  await next.clearAll();
  expect(next.metadata).toEqual({});
  expect((await openStore()).metadata).toEqual({});

  // A stored value that isn't a list is passed over, and the part begins empty.
  await storage('typeahead-search-cache').set('recent-queries', 'damaged');
  expect((await openStore()).all('recent-queries')).toEqual([]);
});
