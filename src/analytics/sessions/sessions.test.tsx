/*
 * Checks the session managers one by one, then all of them linked by their callbacks. The earlier
 * tests use managers of their own from createManager, which note their hook calls in order. The
 * last test registers the real callbacks on the shared managers and reads the events that arrive
 * in `reported`. Its exact counts hold because no earlier test reports anything there.
 */
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { resolveSessionAwareId } from './session-aware-id.ts';
import { registerSessionCallbacks } from './session-callbacks.ts';
import { createSessionManager } from './session-manager.ts';
import { sessionManagers } from './session-managers.ts';

const patience = { timeout: 20_000 };

const others = startTestProcess();
const reported: QepEvent[] = [];
others.provide('product-logging', {
  async reportQepEvent(event) {
    reported.push(event);
    return event;
  },
});

/**
 * Notes each hook call by name, so a test can check which hooks ran and in what order. `void`
 * drops the number that push returns, which a hook may not return.
 */
function createManager(options?: Parameters<typeof createSessionManager>[1], key?: string) {
  const manager = createSessionManager('test', options, key);
  const calls: string[] = [];
  manager.setCreateSessionCallback(() => void calls.push('create'));
  manager.setExtendOrCreateSessionCallback(() => void calls.push('extend or create'));
  manager.setEndSessionCallback(({ endReason }) => void calls.push(`end: ${endReason}`));
  return { manager, calls };
}

test('whoever asks at the same moment gets the same session', async () => {
  const { manager, calls } = createManager();
  // Both calls find no session and queue a creation. The second creation runs after the first,
  // finds its session and returns it, so the reason 'b' is dropped.
  const [a, b] = await Promise.all([
    manager.extendOrCreateSession('a'),
    manager.extendOrCreateSession('b'),
  ]);
  expect(a).toBe(b);
  expect(a?.startReason).toBe('a');
  // Only creations are counted, since the extend-or-create hook runs once for each caller.
  expect(calls.filter((call) => call === 'create')).toHaveLength(1);
});

test('a session ends when it gets no sign of life', async () => {
  const { manager, calls } = createManager({ timeout: 5, timeoutEndReason: 'idle' });
  await manager.createSession();
  await vi.waitFor(() => expect(manager.getSession()).toBeNull(), patience);
  // createSession doesn't call the extend-or-create hook, so that is missing from the list.
  expect(calls).toEqual(['create', 'end: idle']);
  // Ending what has already ended logs a warning and returns before the hook, so the list stays at
  // two.
  await manager.endSession('again');
  expect(calls).toHaveLength(2);
});

test('a session begun anew keeps its reason and properties', async () => {
  const { manager, calls } = createManager();
  const former = await manager.createSession('query', 1, { a: 1 });
  const next = await manager.recreateSession();
  // The start time isn't carried over: the former session began at 1, the next one begins now.
  expect(next).toMatchObject({ startReason: 'query', properties: { a: 1 }, endTime: null });
  expect(next.id).not.toBe(former.id);
  expect(calls).toEqual(['create', 'end: recreate_session', 'create']);
});

test('pages share the id of a stored session', async () => {
  const deleteSessionId = vi.fn(async () => {});
  others.provide('sessions', {
    createOrGetSessionId: async (key) => `id of ${key}`,
    deleteSessionId,
  });
  const { manager } = createManager({}, 'shared');
  expect((await manager.createSession()).id).toBe('id of shared');
  await manager.endSession('done');
  // The stored id is deleted before the manager lets go of the session, so both have happened once
  // endSession resolves.
  expect(deleteSessionId).toHaveBeenCalledOnce();
  expect(manager.getSession()).toBeNull();
});

test('half a time limit is refused', () => {
  expect(() => createSessionManager('a', { timeout: 1 })).toThrow(
    'When timeout is provided, timeoutEndReason must be provided',
  );
});

test('an event finds its session, or begins one', async () => {
  const { manager } = createManager();
  // Without a session and without leave to begin one there is no id, and asking leaves no session
  // behind.
  expect(await resolveSessionAwareId(manager, { skipSessionCreation: true })).toBeUndefined();
  expect(manager.getSession()).toBeNull();
  const id = await resolveSessionAwareId(manager);
  expect(manager.getSession()).toMatchObject({ id, startReason: 'new_session' });
  // Extending a running session keeps it, hence the same id.
  expect(await resolveSessionAwareId(manager, { shouldExtendSession: true })).toBe(id);
});

test('an attempt to search belongs to a search, and that to the work in the window', async () => {
  registerSessionCallbacks(sessionManagers);
  const { veskSessionManager, searchSessionManager, searchAttemptSessionManager } = sessionManagers;
  const attempt = await searchAttemptSessionManager.extendOrCreateSession('type_query');
  // extendOrCreateSession doesn't wait for hooks, and it is the attempt's create hook that begins
  // the search and then fills in the ids.
  await vi.waitFor(() => expect(attempt?.properties.searchSessionId).toBeTruthy(), patience);
  const ids = {
    veskSessionId: veskSessionManager.getSessionIdOrUndefined(),
    searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
  };
  expect(attempt?.properties).toEqual(ids);

  searchSessionManager.updateProperties({ hasQuery: true });
  await searchSessionManager.endSession('done');
  // The beginning of the app session and the ends of attempt and search. Waiting for these three
  // before closing the app session keeps the order below fixed.
  await vi.waitFor(() => expect(reported).toHaveLength(3), patience);
  await veskSessionManager.endSession('closed');
  await vi.waitFor(() => expect(reported).toHaveLength(4), patience);
  expect(reported.map(({ action, object }) => `${action}.${object}`)).toEqual([
    'initiate.vesk_app_session',
    'finish.search_attempt',
    'finish.search_session',
    'finish.vesk_session',
  ]);
  // The callbacks pass neither actionSurface nor, for the attempt, veskSessionId, so those are
  // added between the callbacks and the service. The search has its reason 'type_query' from the
  // attempt that began it.
  expect(reported.map(({ properties }) => properties)).toMatchObject([
    { veskSessionId: ids.veskSessionId, isLauncher: false, actionSurface: 'start_page' },
    { ...ids, searchAttemptId: attempt?.id, endReason: 'parent_session_ended' },
    { ...ids, hasQuery: true, hasSerpOpened: false, sessionStartReason: 'type_query' },
    { veskSessionId: ids.veskSessionId, endReason: 'closed' },
  ]);
});
