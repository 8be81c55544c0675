/*
 * Opens databases with `openKvStorage` and looks at them from outside, through connections of
 * their own and the names in the folder. The first test follows values into rows and back. The
 * others put something unusable or a lock in the way of the opening: the first must end with an
 * empty database and the old files set aside, the second with a retry and no file moved.
 */
import { mkdir, open, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { openKvStorage } from './kv-database.ts';

let folder: TemporaryFolder;
let path: string;

beforeEach(async () => {
  folder = await temporaryFolder();
  path = join(folder.path, 'local.db');
});
afterEach(() => folder.remove());

/** What somebody else does to the file. */
function execute(sql: string): void {
  // `using` closes the connection when the function ends, so it holds no lock on the file
  // afterwards.
  using database = new DatabaseSync(path);
  database.exec(sql);
}

function rows(sql: string): unknown[] {
  using database = new DatabaseSync(path);
  return database.prepare(sql).all();
}

const asides = async () => {
  const names = await readdir(folder.path);
  return names.filter((name) => name.endsWith('.corrupt')).sort();
};

test('keeps values as rows of JSON text', async () => {
  const storage = await openKvStorage(path);
  // This row comes from the opening itself, which writes and reads it as a trial.
  expect(rows('SELECT * FROM KVStorage')).toEqual([
    { namespace: 'test', key: 'testKey', value: '"testValue"' },
  ]);

  const stacks = storage('stacks');
  expect([await stacks.get('a'), await stacks.getAll()]).toEqual([undefined, {}]);
  await stacks.set('a', { title: 'A' });
  await stacks.set('a', ['a']);
  await stacks.set('b');
  await storage('other').set('a', 1);
  expect(await stacks.getAll()).toEqual({ a: ['a'], b: null });
  expect(await stacks.get('b')).toBeNull();

  execute(`UPDATE KVStorage SET value = '{' WHERE namespace = 'stacks' AND key = 'a'`);
  // For text that doesn't parse, `get` answers as if the key were missing, while `getAll` fails as
  // a whole until the row is gone.
  expect(await stacks.get('a')).toBeUndefined();
  await expect(stacks.getAll()).rejects.toThrow(SyntaxError);
  await stacks.delete('a');
  expect(await stacks.getAll()).toEqual({ b: null });

  await stacks.replaceAll(new Map([['c', 1]]));
  const unwritable = [
    ['d', 1],
    ['e', 1n],
  ] as const;
  // By the time `1n` throws, the old rows are deleted and `d` is inserted. The rollback undoes
  // both, so `c` is still there.
  await expect(stacks.replaceAll(unwritable)).rejects.toThrow(TypeError);
  expect(await stacks.getAll()).toEqual({ c: 1 });

  await stacks.clear();
  expect([await stacks.getAll(), await storage('other').getAll()]).toEqual([{}, { a: 1 }]);
});

test.each<[string, string[], () => unknown]>([
  ['no database', ['local.db'], () => writeFile(path, 'x'.repeat(5000))],
  ['a folder', ['local.db'], () => mkdir(path)],
  ['a foreign table', ['local.db'], () => execute('CREATE TABLE KVStorage (name TEXT)')],
  ['a page of garbage', ['local.db-shm', 'local.db-wal', 'local.db'], damagePage],
])('a damaged file is kept aside: %s', async (_, files, damage) => {
  const other = await damage();

  const storage = await openKvStorage(path);

  expect(await storage('stacks').getAll()).toEqual({});
  const suffix = /\.\d+\.corrupt$/;
  const kept = await asides();
  expect(kept.map((name) => name.replace(suffix, ''))).toEqual(files);
  // One suffix for all files of a database shows which of them belong together.
  expect(new Set(kept.map((name) => suffix.exec(name)?.[0])).size).toBe(1);
  if (other instanceof DatabaseSync) other.close();
});

/** Leaves the file open, as another process would. */
async function damagePage(): Promise<DatabaseSync> {
  // The long value fills several pages. The checkpoint brings them from the log into the main
  // file, where the second block of 4096 bytes is then overwritten.
  await (await openKvStorage(path))('stacks').set('a', 'a'.repeat(50_000));
  const other = new DatabaseSync(path);
  other.exec('PRAGMA wal_checkpoint(TRUNCATE)');
  await using file = await open(path, 'r+');
  await file.write(Buffer.alloc(4096, 'x'), 0, 4096, 4096);
  return other;
}

test('a locked file is not damaged: it is tried again, then the opening fails', async () => {
  await (await openKvStorage(path))('stacks').set('a', 1);
  const other = new DatabaseSync(path);
  // Takes the write lock, which the trial row of each opening needs.
  other.exec('BEGIN IMMEDIATE');

  await expect(openKvStorage(path, { busyTimeoutMs: 1, attempts: 2 })).rejects.toThrow('locked');
  // The first attempt meets the lock before this call returns. Closing the other connection ends
  // its transaction, so the attempt after the delay succeeds.
  const waiting = openKvStorage(path, { busyTimeoutMs: 1 });
  other.close();

  expect(await (await waiting)('stacks').get('a')).toBe(1);
  expect(await asides()).toEqual([]);
});
