/*
 * Runs the shared list store, here with voices, against a local list and a cloud list held in
 * variables that the mocks read and change. Each test makes the cloud agree, refuse or answer
 * late, and compares the names shown before and after. What differs on refusal is whether the item
 * already has a `dataId`: with one the list goes back, without one the item is kept for the next
 * start.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ComposeVoice } from '#services/compose/contract.ts';
import { SharedListStore } from './shared-list-store.ts';

const voice = (id: string, name = id, dataId?: string): ComposeVoice => ({
  id,
  name,
  description: '',
  sources: [],
  ...(dataId && { dataId }),
});

let kept: ComposeVoice[];
let cloud: ComposeVoice[];
const load = vi.fn(async () => cloud);
const save = vi.fn<(voice: ComposeVoice) => Promise<ComposeVoice>>();
const remove = vi.fn<(voice: ComposeVoice) => Promise<void>>();
/**
 * Resolves after a failed load too, since the store catches the error and reports it through
 * `hasFailed$`.
 */
const start = async () => {
  const store = new SharedListStore<ComposeVoice>({
    name: 'voice',
    local: {
      load: async () => kept,
      async save(voices) {
        kept = voices;
      },
    },
    cloud: { load, save, delete: remove },
  });
  await store.load();
  return store;
};
const names = (store: SharedListStore<ComposeVoice>) => store.items$.value?.map(({ name }) => name);
const refusal = new Error('refused');

beforeEach(() => {
  kept = [];
  cloud = [voice('a', 'a', 'key a')];
  // Acts like a cloud that keeps one item per id: the saved one replaces its older copy and moves
  // to the end.
  save.mockReset().mockImplementation(async (item) => {
    const saved = { ...item, dataId: item.dataId ?? `key ${item.id}` };
    cloud = [...cloud.filter(({ id }) => id !== item.id), saved];
    return saved;
  });
  remove.mockReset().mockImplementation(async ({ id }) => {
    cloud = cloud.filter((item) => item.id !== id);
  });
});

test('changes show at once and last when the cloud agrees', async () => {
  const store = await start();
  // Not awaited: the store shows the change before its first await, so the next line can already
  // see it.
  const saving = store.save(voice('b'));
  expect(names(store)).toEqual(['a', 'b']);
  expect(await saving).toMatchObject({ dataId: 'key b' });
  const deleting = store.delete('a');
  expect(names(store)).toEqual(['b']);
  await deleting;
  expect(names(store)).toEqual(['b']);
  // An id that isn't listed ends early; the one call counted below is for `a`.
  await store.delete('unknown');
  expect(remove).toHaveBeenCalledTimes(1);
});

test('when the cloud refuses, changed and deleted items are as they were', async () => {
  const store = await start();
  save.mockRejectedValueOnce(refusal);
  remove.mockRejectedValueOnce(refusal);
  // The item has a key, so the store drops the change and the old name shows again.
  await expect(store.save(voice('a', 'renamed', 'key a'))).rejects.toThrow(refusal);
  expect(names(store)).toEqual(['a']);
  await expect(store.delete('a')).rejects.toThrow(refusal);
  expect(names(store)).toEqual(['a']);
});

test('a new item that the cloud refused is kept and tried again with the next start', async () => {
  const store = await start();
  save.mockRejectedValueOnce(refusal);
  await expect(store.save(voice('b'))).rejects.toThrow(refusal);
  expect(names(store)).toEqual(['a', 'b']);

  // The second start sends `b` again and is refused, yet still shows it. The third succeeds, which
  // leaves two items in the cloud and none kept here.
  save.mockRejectedValueOnce(refusal);
  expect(names(await start())).toEqual(['a', 'b']);
  expect(names(await start())).toEqual(['a', 'b']);
  expect(cloud).toHaveLength(2);
  expect(kept).toEqual([]);
});

test('an item that is deleted during its first save doesn’t come back', async () => {
  const store = await start();
  const first = Promise.withResolvers<ComposeVoice>();
  save.mockReturnValueOnce(first.promise);
  const saving = store.save(voice('b'));
  const deleting = store.delete('b');
  first.resolve(voice('b', 'b', 'key b'));
  await Promise.all([saving, deleting]);
  // The deletion needs the key from the late answer; the listed item had none.
  expect(remove).toHaveBeenCalledWith(voice('b', 'b', 'key b'));
  // The save's own success puts `b` into the fetched list, but the deletion still lies over it.
  expect(names(store)).toEqual(['a']);
});

test('who asks again after a failure gets the list', async () => {
  load.mockRejectedValueOnce(refusal);
  const store = await start();
  expect(store.hasFailed$.value).toBe(true);
  // Loads again only because the failure cleared the remembered promise.
  await store.load();
  expect(names(store)).toEqual(['a']);
  expect(store.hasFailed$.value).toBe(false);
});
