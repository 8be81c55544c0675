/*
 * Checks how a records store merges what its service tells with the page's own changes, using
 * mocked calls and a hand-fed stream of changes. Each test gets fresh mocks, a fresh stream and a
 * new store, while the step counter runs on through all tests. The stream keeps nothing for late
 * subscribers, so a test must load or look before it tells the store something.
 */
import { Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import type { PageView, RecordChanges } from '#services/compose/contract.ts';
import { RecordsStore } from './records-store.ts';

interface Note {
  id: string;
  text: string;
}

const sync = vi.fn<() => Promise<void>>();
const save = vi.fn<(note: Note, view: PageView) => Promise<void>>();
const remove = vi.fn<(id: string) => Promise<void>>();
let changes$: Subject<RecordChanges<Note>>;
let store: RecordsStore<Note>;

beforeEach(() => {
  sync.mockReset().mockResolvedValue();
  save.mockReset().mockResolvedValue();
  remove.mockReset().mockResolvedValue();
  changes$ = new Subject();
  store = new RecordsStore({
    follow: () => changes$,
    sync,
    save,
    delete: remove,
    lookRestMs: 5000,
  });
});

let lastStep = 0;
/**
 * All notes of one call share a step, and the next call gets a higher one.
 */
const tell = (notes: Record<string, string>, more: Partial<RecordChanges<Note>> = {}) => {
  lastStep += 1;
  const records = Object.entries(notes).map(([id, text]) => ({
    item: { id, text },
    step: lastStep,
  }));
  changes$.next({ records, deletedIds: [], ...more });
};
const texts = () => store.items$.value?.map(({ text }) => text);

test('only when both the disk and the cloud have answered is it known that there is nothing', async () => {
  const loading = store.load();
  await vi.waitFor(() => expect(sync).toHaveBeenCalled());
  expect(store.status$.value).toBe('loading');
  // The empty whole list ends the wait for the disk but leaves the items undefined; they become an
  // empty list once the sync has succeeded too.
  tell({}, { isWhole: true });
  await loading;
  expect([texts(), store.status$.value]).toEqual([[], 'complete']);
});

test('without the cloud there is what this machine has, and the next call tries again', async () => {
  sync.mockRejectedValueOnce(new Error('offline'));
  const loading = store.load();
  tell({ a: 'one' }, { isWhole: true });
  await loading;
  expect([texts(), store.status$.value]).toEqual([['one'], 'failed']);
  // The first of these finds the status failed and syncs again; the second finds it complete and
  // returns, which makes two syncs with the rejected one.
  await store.load();
  await store.load();
  expect(store.status$.value).toBe('complete');
  expect(sync).toHaveBeenCalledTimes(2);
});

test('who looks away and back many times has it fetched once', async () => {
  const looks = [store.catchUp(), store.catchUp()];
  await vi.waitFor(() => expect(sync).toHaveBeenCalled());
  tell({ a: 'one' }, { isWhole: true });
  await Promise.all(looks);
  await store.catchUp();
  expect(sync).toHaveBeenCalledTimes(1);
});

test('what the service says waits for the page’s own changes, which tell what the page has seen', async () => {
  void store.load();
  tell({ a: 'one' }, { isWhole: true });
  const seen = lastStep;
  const [first, second] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  save.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise);
  const saving = [
    store.save({ id: 'a', text: 'mine' }),
    store.save({ id: 'a', text: 'mine, longer' }),
  ];
  // Two saves of the record are under way, so this is held. The first save's end leaves one, and
  // the later record replaces the held one before the second ends.
  tell({ a: 'theirs' });
  first.resolve();
  await saving[0];
  expect(texts()).toEqual(['mine, longer']);
  tell({ a: 'mine, longer, with theirs' });
  second.resolve();
  await saving[1];
  expect(texts()).toEqual(['mine, longer, with theirs']);
  await store.save({ id: 'a', text: 'on' });
  // Held records don't advance the step: with 1 seen, both early saves carry 1, and the last
  // carries 3, taken on release.
  expect(save.mock.calls.map(([, { step }]) => step)).toEqual([seen, seen, lastStep]);
});

test('a deletion lasts when an answer comes late, and is taken back when it’s refused', async () => {
  void store.load();
  tell({ a: 'one', b: 'two' }, { isWhole: true });
  await store.delete('a');
  await store.save({ id: 'a', text: 'late answer' });
  expect(texts()).toEqual(['two']);
  expect(save).not.toHaveBeenCalled();
  // The record arrives while the deletion still runs, so it is held and put back once the refusal
  // ends the change.
  remove.mockImplementationOnce(async () => {
    tell({ b: 'two' });
    throw new Error('refused');
  });
  await expect(store.delete('b')).rejects.toThrow('refused');
  expect(texts()).toEqual(['two']);
});

test('what a colleague deletes is gone from the list, but not for a draft that is written by it', () => {
  void store.load();
  tell({ a: 'one', b: 'two' }, { isWhole: true });
  tell({}, { deletedIds: ['a'] });
  expect(texts()).toEqual(['two']);
  expect(store.find('a')?.text).toBe('one');
});
