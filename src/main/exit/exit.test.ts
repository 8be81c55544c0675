/*
 * Tests the ways out of the application and what becomes of a user's data afterwards: the order of
 * exit steps, the restart after a revoked grant, the deletion at the next start, and the check of
 * who signs in next. Steps that would end the process are replaced by recorders or mocks, while
 * the file tests work in temporary folders. recordSteps serves the exit tests, and startFollowing
 * feeds account ids to followOwner through a subject. Settings and folders are put back or removed
 * when a test finishes.
 */
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { Subject } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { ExitKind } from '#services/setting-actions/contract.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { shutDown } from '../start/shut-down.ts';
import { followOwner } from './follow-owner.ts';
import { deleteFormerUserData, leaveUserDataForDeletion } from './former-user-data.ts';
import { createLogoutAdapter } from './logout-adapter.ts';
import { createSettingActions } from './setting-actions.ts';

/**
 * Each step notes its name before it does its work, so a step that fails is in the list too.
 * Without an entry in work, a step just succeeds.
 */
function recordSteps(work: Record<string, () => Promise<unknown>> = {}) {
  const steps: string[] = [];
  const step = (name: string) => async () => {
    steps.push(name);
    await work[name]?.();
  };
  const actions = createSettingActions({
    manualCheckForUpdates: step('update'),
    resetFirstUse: step('first use'),
    logout: step('logout'),
    clearSignIn: step('sign-in'),
    clearRecords: step('records'),
    quit: step('quit'),
    restart: step('restart'),
  });
  return { steps, actions };
}

/**
 * A function, so that the rejected promise comes into being only when a step awaits it.
 */
const fail = () => Promise.reject(new Error('disk full'));

test.each<[ExitKind, string, string[]]>([
  ['quit', '', ['quit']],
  ['restart', '', ['restart']],
  ['logout', 'user--menu', ['logout', 'sign-in', 'records', 'restart']],
  ['logout', '', []],
  ['quit_and_reset', 'dev--x', ['first use', 'logout', 'sign-in', 'records', 'quit']],
  ['quit_and_reset', '', []],
])('exit "%s" for "%s"', async (kind, reason, expected) => {
  // Resetting the first use fails in this whole table, yet quit_and_reset goes on to the logout:
  // that error is only logged.
  const { steps, actions } = recordSteps({ 'first use': fail });
  await actions.exit(kind, reason as 'user--menu');
  expect(steps).toEqual(expected);
});

// Unlike the first-use reset, a failed logout ends the sequence: neither the sign-in nor the
// records are cleared, and the error reaches the caller.
test('a logout that fails restarts nothing', async () => {
  const { steps, actions } = recordSteps({ logout: fail });
  await expect(actions.exit('logout', 'user--menu')).rejects.toThrow('disk full');
  expect(steps).toEqual(['logout']);
});

test('who quits while they are being signed out is signed out', async () => {
  const { shutdownTimeLimitMs } = buildSettings;
  // The settings object is shared with the other tests, so the former limit has to come back even
  // if this one fails.
  onTestFinished(() => void Object.assign(buildSettings, { shutdownTimeLimitMs }));
  Object.assign(buildSettings, { shutdownTimeLimitMs: 1 });
  const { steps, actions } = recordSteps({ logout: () => setTimeout(50) });
  // Not awaited: the shutdown has to begin while the logout still needs its 50 ms, far more than
  // the limit of 1 ms. The records are cleared last before the restart, so finding that step shows
  // that the reset ran through.
  void actions.exit('logout', 'user--menu');
  await shutDown();
  expect(steps).toContain('records');
});

test('a revoked grant clears the sign-in and restarts once; other reasons don’t', async () => {
  const clearSignIn = vi.fn(async () => {});
  const restart = vi.fn(async () => {});
  const flushMetrics = vi.fn(async () => {});
  // Without a network.
  flushMetrics.mockReturnValueOnce(new Promise(() => {}));
  const adapter = createLogoutAdapter({ flushMetrics, clearSignIn, restart });

  // The first flush never settles, so this call lasts until the adapter's limit of 1000 ms has
  // passed.
  await adapter.logout('auto--missing_scope');
  expect(restart).not.toHaveBeenCalled();
  // A failed clearing prevents the restart, but also takes back the request for it, so a later
  // logout can try again.
  clearSignIn.mockRejectedValueOnce(new Error('locked'));
  await adapter.logout('auto--invalid_grant');
  expect(restart).not.toHaveBeenCalled();
  await Promise.all([adapter.logout('auto--invalid_grant'), adapter.logout('auto--invalid_grant')]);
  // One call failed above and one succeeded here. The second of the two simultaneous logouts finds
  // the restart already requested and leaves before clearing anything.
  expect(clearSignIn).toHaveBeenCalledTimes(2);
  expect(restart).toHaveBeenCalledOnce();
});

test('the next start deletes what a user left, and keeps who has signed in since', async () => {
  const folder = await temporaryFolder();
  onTestFinished(() => folder.remove());
  const storage = await openKvStorage(join(folder.path, 'pelloc.db'));
  await storage('stacks').set('list', ['private']);
  await storage('vesk-auth').set('installId', 'install');
  await mkdir(join(folder.path, 'browser/Default'), { recursive: true });
  for (const name of [
    'windows.json',
    'pelloc.db.1700000000000.corrupt',
    'records.json.17.corrupt',
  ]) {
    await writeFile(join(folder.path, name), '{}');
  }

  // Nobody has left data yet, so this call must not touch the browser folder. Only the note
  // written next makes the deletion start.
  deleteFormerUserData(folder.path);
  expect(await readdir(folder.path)).toContain('browser');
  await leaveUserDataForDeletion(folder.path);
  deleteFormerUserData(folder.path);

  // The database is there again because the sign-in rows were put into a new one, possibly with
  // its side files.
  const database = /^pelloc\.db(-wal|-shm)?$/;
  // The exact list also shows that the note, the trash folder and both damaged files are gone. The
  // window state isn't among what is deleted.
  expect((await readdir(folder.path)).filter((name) => !database.test(name))).toEqual([
    'windows.json',
  ]);
  const fresh = await openKvStorage(join(folder.path, 'pelloc.db'));
  expect(await fresh('stacks').getAll()).toEqual({});
  expect(await fresh('vesk-auth').get('installId')).toBe('install');
});

/**
 * An upper limit for waiting, not a delay: waitFor returns as soon as its check passes.
 */
const timeout = 60_000;

/** Follows who signs in, over the records that an earlier call may have left. */
async function startFollowing(records: JsonFileStore, isUserDataLeft = false) {
  const others = startTestProcess();
  const ids$ = new Subject<{ account_id: string } | undefined>();
  others.provide('vesk-auth', { listenForAccountIds: () => ids$ });
  // signOut sends undefined through the same stream, as a real sign-out would. followOwner handles
  // ids one after another, so it takes this up once the current sign-in is finished.
  const change = {
    isUserDataLeft: vi.fn(() => isUserDataLeft),
    keepUserData: vi.fn(async () => {}),
    clearUserData: vi.fn(() => records.clear()),
    restart: vi.fn(async () => {}),
    signOut: vi.fn(async () => ids$.next(undefined)),
    settle: vi.fn(async () => {}),
  };
  const subscription = followOwner(records.namespace('owner'), change);
  // A subject doesn't repeat earlier values: an id sent before the subscription would be lost.
  await vi.waitFor(() => expect(ids$.observed).toBe(true), { timeout });
  return {
    ...change,
    signIn: (account_id: string) => ids$.next({ account_id }),
    [Symbol.dispose]() {
      subscription.unsubscribe();
      others[Symbol.dispose]();
    },
  };
}

test('another account finds nothing of the former one, or isn’t let in', async () => {
  const folder = await temporaryFolder();
  onTestFinished(() => folder.remove());
  const records = new JsonFileStore(join(folder.path, 'records.json'));
  {
    using run = await startFollowing(records);
    // The first "a" becomes the owner, as none is recorded. The second is recognised, which calls
    // keepUserData.
    for (const account of ['a', 'a']) run.signIn(account);
    // Their own data are theirs again, also after they had signed out.
    await vi.waitFor(() => expect(run.keepUserData).toHaveBeenCalledOnce(), { timeout });

    // Only the first attempt to clear fails, so "b" is signed out at first and gets a restart when
    // signing in again.
    run.clearUserData.mockRejectedValueOnce(new Error('disk full'));
    run.signIn('b');
    await vi.waitFor(() => expect(run.signOut).toHaveBeenCalledOnce(), { timeout });
    expect(run.restart).not.toHaveBeenCalled();
    await records.namespace('settings').set('suggestedStacksDismissed', ['private']);
    run.signIn('b');
    await vi.waitFor(() => expect(run.restart).toHaveBeenCalledOnce(), { timeout });
    expect(await records.getAll()).toEqual({});
    // Nothing is given to an account among the data of another one.
    expect(run.settle.mock.calls).toEqual([['a'], ['a']]);
  }

  // Stands for the application after its restart: the block above has ended the first
  // subscription, and the cleared records name no owner, so "b" is let in.
  using next = await startFollowing(records);
  next.signIn('b');
  await vi.waitFor(() => expect(next.settle).toHaveBeenCalledWith('b'), { timeout });
  // No owner is recorded now, but data are left. That alone must keep "c" from being settled among
  // them.
  await records.clear();
  next.isUserDataLeft.mockReturnValue(true);
  next.signIn('c');
  await vi.waitFor(() => expect(next.restart).toHaveBeenCalledOnce(), { timeout });
});

test('a start that could not remove the former data lets nobody in, and doesn’t start again and again', async () => {
  const folder = await temporaryFolder();
  onTestFinished(() => folder.remove());
  const records = new JsonFileStore(join(folder.path, 'records.json'));
  using run = await startFollowing(records, true);
  run.signIn('b');
  await vi.waitFor(() => expect(run.signOut).toHaveBeenCalledOnce(), { timeout });
  expect(run.restart).not.toHaveBeenCalled();
  // The sign-out has put undefined ahead of this id, which lifts the block from the start.
  // Clearing is therefore tried now, and the restart follows.
  run.signIn('b');
  await vi.waitFor(() => expect(run.restart).toHaveBeenCalledOnce(), { timeout });
  expect(run.settle).not.toHaveBeenCalled();
});
