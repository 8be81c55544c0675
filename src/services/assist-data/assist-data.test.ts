import { beforeEach, expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { createApiDataSync, type DataSync, type SyncedRecord } from './api-data-sync.ts';
import { listAssistUserData } from './list-assist-user-data.ts';
import { parseAssistAction, parseComposeSession } from './parse-assist-user-data.ts';

interface Note extends SyncedRecord {
  text: string;
}

let local: Note[];
let server: Note[];
let mode: string;
let sync: DataSync<Note>;
const load = vi.fn(async () => server);
const save = vi.fn<(note: Note) => Promise<Note | undefined>>();
const remove = vi.fn<(note: Note) => Promise<void>>(async () => {});

beforeEach(() => {
  local = [];
  server = [];
  mode = 'OFF';
  for (const mock of [load, save, remove]) mock.mockClear();
  save.mockImplementation(async (note) => ({ ...note, dataId: `key-${note.id}`, isDirty: false }));
  sync = createApiDataSync<Note>({
    local: {
      load: async () => local,
      async save(notes) {
        local = notes;
      },
    },
    server: { load, save, delete: remove },
    present: (notes) => notes,
    getDeletionMode: async () => mode,
  });
});

const note = (id: string, text = '', more: Partial<Note> = {}): Note => ({ id, text, ...more });
const eventually = (check: () => unknown) => vi.waitFor(check, 20_000);
const texts = async () => (await sync.getItems()).map(({ text }) => text);

test('of many quick changes, the first and the last go out, the last one under its key', async () => {
  const first = Promise.withResolvers<Note>();
  await sync.getItems();
  save.mockReturnValueOnce(first.promise);
  for (const text of ['one', 'two', 'three', 'four']) await sync.saveItem(note('a', text));
  expect(await texts()).toEqual(['four']);
  first.resolve(note('a', 'one', { dataId: 'key' }));
  await eventually(() => expect(save).toHaveBeenCalledTimes(2));
  expect(save.mock.calls.map(([{ text, dataId }]) => [text, dataId])).toEqual([
    ['one', undefined],
    ['four', 'key'],
  ]);
  await eventually(() => expect(local).toMatchObject([{ text: 'four', isDirty: false }]));
});

test('a change made while a save ran isn’t lost when its own save fails', async () => {
  await sync.getItems();
  const first = Promise.withResolvers<Note>();
  save.mockReturnValueOnce(first.promise).mockRejectedValueOnce(new Error('offline'));
  await sync.saveItem(note('a', 'one'));
  await sync.saveItem(note('a', 'two'));
  first.resolve(note('a', 'one', { dataId: 'key', isDirty: false }));
  await eventually(() => expect(save).toHaveBeenCalledTimes(2));
  await eventually(() =>
    expect(local).toMatchObject([{ text: 'two', dataId: 'key', isDirty: true }]),
  );
});

test('what is deleted before its first save has answered is deleted in the cloud too', async () => {
  await sync.getItems();
  const first = Promise.withResolvers<Note>();
  save.mockReturnValueOnce(first.promise);
  await sync.saveItem(note('a', 'one'));
  await sync.deleteItem(note('a'));
  first.resolve(note('a', 'one', { dataId: 'key' }));
  await eventually(() => expect(remove).toHaveBeenCalledWith(note('a', '', { dataId: 'key' })));
  expect(await texts()).toEqual([]);
});

test('the first load joins both lists, and is tried again after a failure', async () => {
  local = [
    note('dirty', 'mine', { isDirty: true }),
    note('clean', 'old', { dataId: 'clean' }),
    note('gone', 'gone', { dataId: 'gone' }),
    note('refused', 'refused'),
  ];
  server = [
    note('dirty', 'theirs', { dataId: 'dirty' }),
    note('clean', 'new', { dataId: 'clean' }),
  ];
  load.mockRejectedValueOnce(new Error('offline'));
  await expect(sync.getItems()).rejects.toThrow('offline');
  save.mockImplementation(async (item) => {
    if (item.id === 'refused') throw new Error('refused');
    return { ...item, isDirty: false };
  });
  mode = 'ON';
  expect(await texts()).toEqual(['mine', 'new', 'refused']);
  expect(save.mock.calls[0]?.[0]).toMatchObject({ text: 'mine', dataId: 'dirty' });
});

test('later looks take what is newer elsewhere and drop what is gone', async () => {
  server = ['a', 'b', 'c'].map((id) => note(id, id, { dataId: id, rev: 1 }));
  await sync.getItems();
  const seen: Note[][] = [];
  sync.itemsObservable().subscribe((notes) => seen.push(notes));
  server = [
    note('a', 'newer', { dataId: 'a', rev: 2 }),
    note('b', 'same', { dataId: 'b', rev: 1 }),
  ];
  await sync.checkForNewAPIItems();
  expect(seen.map((notes) => notes.map(({ text }) => text))).toEqual([['newer', 'b']]);
});

test('all pages are listed; items that can’t be used are left out', async () => {
  using cloud = startTestProcess();
  const session = { id: 's', messagesHistory: [], sources: [], artifacts: [] };
  const pages = [
    {
      items: { a: { user_data: JSON.stringify(session), rev: 3 }, b: {}, d: { user_data: '{' } },
      cursor: 'next',
    },
    { items: { c: { user_data: JSON.stringify({ ...session, lastUpdated: 'x' }) } } },
  ];
  cloud.provide('hvk-api', { callApiV2: async () => pages.shift() as never });
  expect(await listAssistUserData('sessions', parseComposeSession)).toEqual([
    { ...session, dataId: 'a', rev: 3 },
  ]);
});

test.each([
  [{ type: 'any', conditions: [{ type: 'web_url', url_pattern: 'https://*' }] }, true],
  [{ type: 'any', conditions: [{ type: 'other' }] }, false],
  [undefined, false],
])('an action on the condition %j is valid: %s', (condition, isValid) => {
  const instruction = { type: 'single_message', message: 'Summarize' };
  const data = JSON.stringify({ id: 'a', title: 'A', condition, instruction });
  const action = parseAssistAction({ key: 'k', data, rev: '1' }, 'team');
  expect(action?.accessConfig).toEqual(isValid ? { type: 'team', isOwned: false } : undefined);
});
