/*
 * Runs the sessions store against a fake service whose local list and cloud list are plain
 * variables. Tests hold a cloud answer back with a promise, change sessions meanwhile, then let it
 * end and look at three places: what subscribers saw, what was stored here, and what the cloud was
 * asked. The store writes in the background, so stored lists are polled for, not read right after
 * a call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ComposeService, ComposeSession } from '#services/compose/contract.ts';
import { SessionsStore } from './sessions-store.ts';

/**
 * Tries again until the check no longer throws, for up to 20 seconds. The store pauses 100 ms
 * after each local write, so a second write can come late.
 */
const eventually = (check: () => unknown) => vi.waitFor(check, 20_000);
const draftOf = (session: ComposeSession | undefined) => session?.artifacts[0];
const session = (id: string, draft: string, more: Partial<ComposeSession> = {}) => ({
  id,
  messagesHistory: [],
  sources: [],
  artifacts: [draft],
  ...more,
});

/** What this machine keeps, as after a restart. */
let stored: ComposeSession[];
/**
 * What the cloud would list. The mocks read it when called, so a test can change it between two
 * loads.
 */
let fetched: ComposeSession[];
const save = vi.fn<ComposeService['saveComposeApiSession']>();
const remove = vi.fn<ComposeService['deleteComposeApiSession']>();
const sync = vi.fn<ComposeService['syncComposeSessions']>();
const fetch = vi.fn<ComposeService['loadComposeApiSessions']>();
/**
 * A new store knows nothing of the one before; only `stored` and `fetched` outlast it.
 */
const start = () =>
  new SessionsStore({
    loadComposeSessions: async () => stored,
    saveComposeSessions: async (sessions: ComposeSession[]) => {
      // A copy, so that `stored` holds what was written at that time and not objects the store
      // still shares.
      stored = structuredClone(sessions);
    },
    loadComposeApiSessions: fetch,
    syncComposeSessions: sync,
    saveComposeApiSession: save,
    deleteComposeApiSession: remove,
  } as never);

beforeEach(() => {
  stored = [];
  fetched = [];
  // The reset also drops one-time answers a test has left over. By default a first save gets the
  // key `key`, and a session that has one keeps it.
  save.mockReset().mockImplementation(async (it) => ({ ...it, dataId: it.dataId || 'key' }));
  remove.mockReset().mockResolvedValue();
  fetch.mockReset().mockImplementation(async () => fetched);
  sync.mockReset().mockImplementation(async () => ({ updated: fetched, deletedIds: [] }));
});

test('ten quick saves during the first one cost two, and the newest text stays everywhere', async () => {
  const store = start();
  await store.load();
  const first = Promise.withResolvers<ComposeSession>();
  // Only the first call waits; the second gets the default answer.
  save.mockReturnValueOnce(first.promise);
  const onKey = vi.fn();
  const shown: unknown[] = [];
  store.sessions$.subscribe((sessions) => shown.push(draftOf(sessions?.[0])));
  const texts = Array.from({ length: 10 }, (_, index) => `text ${index}`);
  for (const text of texts) store.save(session('s', text), onKey);
  // The local write doesn't wait for the cloud, whose first answer is still held back here.
  await eventually(() => expect(draftOf(stored[0])).toBe('text 9'));
  first.resolve(session('s', 'text 0', { dataId: 'first' }));
  await eventually(() => expect(save).toHaveBeenCalledTimes(2));
  // Texts 1 to 8 are never sent. The second save carries the key from the first answer, though the
  // caller passed none.
  expect(save.mock.calls[1]?.[0]).toMatchObject({ dataId: 'first', artifacts: ['text 9'] });
  await eventually(() => expect(stored).toMatchObject([{ dataId: 'first' }]));
  expect(onKey).toHaveBeenCalledWith('first');
  // Never back to an older text.
  expect(shown).toEqual([undefined, ...texts, 'text 9']);
  expect(draftOf(stored[0])).toBe('text 9');
});

test('a failed save doesn’t hold back the newer one', async () => {
  const store = start();
  const first = Promise.withResolvers<ComposeSession>();
  save.mockReturnValueOnce(first.promise);
  store.save(session('s', 'one'));
  store.save(session('s', 'two'));
  // Fails only after `two` is waiting, so its sending has to survive the error.
  first.reject(new Error('offline'));
  await eventually(() => expect(stored).toMatchObject([{ dataId: 'key', artifacts: ['two'] }]));
});

test('what is deleted during its first save stays deleted, here and in the cloud', async () => {
  const store = start();
  await store.load();
  const first = Promise.withResolvers<ComposeSession>();
  save.mockReturnValueOnce(first.promise);
  store.save(session('s', 'one'));
  store.save(session('s', 'two'));
  const deletion = store.delete(session('s', 'two'));
  // Ignored, because `delete` has noted the id before its first await.
  store.save(session('s', 'late answer'));
  // Must come before awaiting the deletion, which itself waits for this answer to learn the key.
  first.resolve(session('s', 'one', { dataId: 'first' }));
  await deletion;
  expect(save).toHaveBeenCalledTimes(1);
  expect(remove).toHaveBeenCalledWith(expect.objectContaining({ dataId: 'first' }));
  expect(store.sessions$.value).toEqual([]);
  await eventually(() => expect(stored).toEqual([]));
});

test('without the cloud, sessions are kept here, and the next use loads again', async () => {
  stored = [session('old', 'old')];
  fetch.mockRejectedValueOnce(new Error('offline'));
  const store = start();
  // Saved before the local list has been read. Reading merges both, so `old` isn't overwritten by
  // a list that holds just `new`.
  store.save(session('new', 'new'));
  // Resolves even though the cloud fails; the store catches the error and forgets this load, so
  // the later call fetches anew.
  await store.load();
  await eventually(() => expect(stored.map(({ id }) => id)).toEqual(['old', 'new']));
  fetched = [session('theirs', 'theirs', { dataId: 'theirs' })];
  await store.load();
  expect(store.sessions$.value?.map(({ id }) => id)).toEqual(['old', 'new', 'theirs']);
});

test('what the user changes while the lists are brought together wins over older copies', async () => {
  stored = [session('s', 'old', { lastUpdated: 1 }), session('t', 'old', { lastUpdated: 1 })];
  fetched = stored.map(({ id }) => session(id, 'theirs', { lastUpdated: 2, rev: 2, dataId: id }));
  const store = start();
  // Saves in the middle of the sync. The store stamps `mine` with the current time, far above 2,
  // so it beats the fetched copy, while `t` with 1 loses to 2.
  sync.mockImplementation(async () => {
    store.save(session('s', 'mine'));
    return { updated: fetched, deletedIds: [] };
  });
  await store.load();
  expect(store.sessions$.value?.map(draftOf)).toEqual(['mine', 'theirs']);
});
