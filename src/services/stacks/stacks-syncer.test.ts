/*
 * Runs StacksSyncer with a mock in place of the cloud, over a cache and loader that work on test
 * records. Each test gets its own store, turns and sync, sets what callApiV2 answers, calls
 * syncToLatest and reads which ids are left in the store. Timers are faked, so retries and the
 * regular interval come when the fake clock is moved.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Stack } from '#api/records/stack.ts';
import type { RouteName } from '#api/route-table.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { EditTurns } from './edit-turns.ts';
import { StackLoader } from './stack-loader.ts';
import { StackChanges, StacksCache } from './stacks-cache.ts';
import { StacksSyncer } from './stacks-syncer.ts';
import { createRecords } from './testing/start-stacks.ts';
import { UnsentEdits } from './unsent-edits.ts';

type Moved = Stack & { deprecated_namespace_id?: string };

const callApiV2 = vi.fn<(name: RouteName, argument: unknown) => Promise<{ stacks: Moved[] }>>();
const onMigration = vi.fn();
const api = { callApiV2 } as unknown as Pick<ApiClient, 'callApiV2'>;
let store: StacksCache;
let sync: StacksSyncer;
let turns: EditTurns;

beforeEach(async () => {
  callApiV2.mockReset();
  store = new StacksCache(await createRecords(), new StackChanges());
  // The callback reads sync when it is called, not here, so turns can be made before the syncer
  // that needs it.
  turns = new EditTurns(() => sync.scheduleDelayedSync());
  const unsent = new UnsentEdits({
    namespace: await createRecords(),
    send: async () => ({}),
    onRefused: () => {},
    onIds: () => {},
  });
  const followsMigrations = async () => true;
  const loader = new StackLoader({ store, api, unsent, followsMigrations, onMigration });
  sync = new StacksSyncer({
    store,
    loader,
    edits: turns,
    onChannels: () => {},
    onTakenAway: () => {},
  });
  // Has to come before startSyncJob, whose interval would otherwise run on the real clock. Without
  // a started job syncToLatest returns at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  sync.startSyncJob();
});

afterEach(() => {
  sync.stopSyncJob();
  vi.useRealTimers();
});

const idsOf = async () => (await store.getStacks())?.map(({ namespace_id }) => namespace_id);

test('a cloud that fails is asked ever less, until the next regular look', async () => {
  const { stacksSyncRetryMs, stacksSyncErrorLimit, stacksSyncIntervalMs } = buildSettings;
  callApiV2.mockRejectedValue(new Error('offline'));
  await sync.syncToLatest();
  // After failure n the next try waits the retry time times 2 ** n: twice it after the first, four
  // times after the second. A limit of 3 would give two rounds here and three calls in all.
  for (let failures = 1; failures < stacksSyncErrorLimit; failures += 1) {
    expect(callApiV2).toHaveBeenCalledTimes(failures);
    await vi.advanceTimersByTimeAsync(stacksSyncRetryMs * 2 ** failures - 1);
    expect(callApiV2).toHaveBeenCalledTimes(failures);
    await vi.advanceTimersByTimeAsync(1);
  }
  await vi.advanceTimersByTimeAsync(stacksSyncIntervalMs / 2);
  expect(callApiV2).toHaveBeenCalledTimes(stacksSyncErrorLimit);
  callApiV2.mockResolvedValue({ stacks: [] });
  // The interval keeps ticking after the retries have ended, and its tick schedules the run that
  // asks again.
  await vi.advanceTimersByTimeAsync(stacksSyncIntervalMs);
  expect(callApiV2.mock.calls.length).toBeGreaterThan(stacksSyncErrorLimit);
});

test('an answer from before an edit changes nothing', async () => {
  await store.setStack({ namespace_id: 'a', stack_data: { name: 'Old' } });
  const answer = Promise.withResolvers<{ stacks: Stack[] }>();
  callApiV2.mockReturnValueOnce(answer.promise);
  const syncing = sync.syncToLatest();
  await vi.waitFor(() => expect(callApiV2).toHaveBeenCalledOnce());
  // The waiting sync finds that edits.count has moved and returns before it removes anything.
  // Otherwise the empty list would take a away.
  await turns.take(() => store.setStack({ namespace_id: 'b' }));
  answer.resolve({ stacks: [] });
  await syncing;
  expect(await idsOf()).toEqual(['a', 'b']);
  // Nothing moves the clock after the edit, so a run scheduled for it can't have asked yet.
  expect(callApiV2).toHaveBeenCalledOnce();
});

test('a published stack of others stays for as long as it exists', async () => {
  const published = { namespace_id: 'a', publish_data: { is_published: true } };
  await store.setStack(published);
  await store.setStack({ namespace_id: 'b' });
  // A request that names ids finds the published stack, while the plain list is empty. So a stays,
  // and b, which nobody has published, goes.
  callApiV2.mockImplementation(async (_, argument) =>
    'namespace_ids' in (argument as object) ? { stacks: [published] } : { stacks: [] },
  );
  await sync.syncToLatest();
  expect(await idsOf()).toEqual(['a']);
  callApiV2.mockResolvedValue({ stacks: [] });
  await sync.syncToLatest();
  expect(await idsOf()).toEqual([]);
});

test('a stack that the cloud has moved is there once', async () => {
  await store.setStack({ namespace_id: 'old' });
  const moved = { namespace_id: 'new', sharing_id: 's', deprecated_namespace_id: 'old' };
  const malformed = { namespace_id: 'c', deprecated_namespace_id: 'c' };
  // The answer has the old id beside the stack that replaces it, and c, which names itself as its
  // own former id.
  callApiV2.mockResolvedValue({ stacks: [{ namespace_id: 'old' }, moved, malformed] });
  await sync.syncToLatest();
  expect((await idsOf())?.includes('old')).toBe(false);
  expect(await idsOf()).toContain('new');
  expect(onMigration).toHaveBeenCalledWith({
    sharingId: 's',
    newNamespaceId: 'new',
    deprecatedNamespaceId: 'old',
  });
});
