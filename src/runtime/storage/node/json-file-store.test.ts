/*
 * Drives `JsonFileStore` through its namespaces and compares the results with the file itself,
 * which `stored` reads past the store's memory. Each test gets a fresh folder. Another
 * `JsonFileStore` on the same path plays a later run: it has nothing in memory and must read the
 * file. Obstacles in the folder, such as a link or a directory, provoke the failures.
 */
import { mkdir, readdir, readFile, rm, rmdir, symlink, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { JsonFileStore } from './json-file-store.ts';

let folder: TemporaryFolder;
let path: string;

beforeEach(async () => {
  folder = await temporaryFolder();
  path = join(folder.path, 'store.json');
});
afterEach(() => folder.remove());

const stored = async () => JSON.parse(await readFile(path, 'utf8'));

test('several namespaces share a file', async () => {
  const store = new JsonFileStore(path);
  const settings = store.namespace('settings');
  expect([await settings.get('constructor'), await settings.getAll()]).toEqual([
    undefined,
    undefined,
  ]);

  // Neither write is awaited: the queue runs them in order, so the read after them sees the
  // second.
  void settings.set('theme', 'light');
  void settings.set('theme', 'dark');
  expect(await settings.get('theme')).toBe('dark');
  const before = await settings.getAll();
  await settings.set('zoom', 2);
  // `getAll` copies the map into a new object, so the later `zoom` doesn't show up in it.
  expect(before).toEqual({ theme: 'dark' });

  // Deleting from a namespace that doesn't exist yet stores an empty one, hence `sessions: {}`
  // below.
  await store.namespace('sessions').delete('unknown');
  expect(await stored()).toEqual({ settings: { theme: 'dark', zoom: 2 }, sessions: {} });

  // A cleared namespace becomes undefined, which JSON leaves out, so its name goes from the file
  // too.
  await settings.clear();
  expect(await settings.get('theme')).toBeUndefined();
  expect(await stored()).toEqual({ sessions: {} });

  await store.clear();
  expect(await new JsonFileStore(path).getAll()).toEqual({});
});

// Text that is cut off, a list instead of an object, and an empty file: none of them parses to
// namespaces.
test.each(['{"settings":{"theme":"da', '[]', ''])(
  'a damaged file is kept aside: %j',
  async (text) => {
    await writeFile(path, text);

    const store = new JsonFileStore(path);
    await store.namespace('settings').set('theme', 'light');

    expect(await stored()).toEqual({ settings: { theme: 'light' } });
    expect(await store.wasDamaged()).toBe(true);
    // The first store has replaced the file by a good one, so the next finds no damage.
    expect(await new JsonFileStore(path).wasDamaged()).toBe(false);
    const aside = (await readdir(folder.path)).filter((name) => name.endsWith('.corrupt'));
    expect(aside).toHaveLength(1);
    expect(await readFile(join(folder.path, String(aside[0])), 'utf8')).toBe(text);
  },
);

test('a folder in its place is kept aside too', async () => {
  await mkdir(path);
  await new JsonFileStore(path).namespace('settings').set('theme', 'light');
  expect(await stored()).toEqual({ settings: { theme: 'light' } });
});

test('a file that can’t be read now is not replaced', async () => {
  // Reading a link to itself fails, whoever the user is.
  await symlink(path, path);
  const settings = new JsonFileStore(path).namespace('settings');
  // The failed read leaves the cache undefined, so nothing is written. The same store reads again
  // on its next call and adds `theme` to the `zoom` it finds.
  await expect(settings.set('theme', 'light')).rejects.toThrow('ELOOP');

  await rm(path);
  await writeFile(path, '{"settings":{"zoom":2}}');
  await settings.set('theme', 'light');

  expect(await stored()).toEqual({ settings: { zoom: 2, theme: 'light' } });
});

test('a change that couldn’t be written is written with the next', async () => {
  const settings = new JsonFileStore(path).namespace('settings');
  // The store writes to this name first and renames it afterwards, so a folder here makes each
  // write fail while the store file stays untouched.
  const obstacle = `${path}.tmp`;
  await mkdir(obstacle);
  await expect(settings.set('theme', 'light')).rejects.toThrow('EISDIR');
  expect(await settings.get('theme')).toBe('light');

  await rmdir(obstacle);
  await settings.set('zoom', 2);

  expect(await stored()).toEqual({ settings: { theme: 'light', zoom: 2 } });
});

test('a value that has no JSON is refused and keeps no others from the file', async () => {
  const settings = new JsonFileStore(path).namespace('settings');
  const loop: Record<string, unknown> = {};
  // The way back to `loop` leads through a list and a map, so both must pass on the objects around
  // them for the loop to be noticed.
  loop.list = [new Map([['self', loop]])];
  for (const value of [loop, { count: 1n }]) {
    await expect(settings.set('odd', value)).rejects.toThrow(TypeError);
  }
  await settings.set('zoom', 2);
  // The value is tried before it is put into the map, so the refusal leaves no trace in memory
  // either.
  expect(await settings.get('odd')).toBeUndefined();
  expect(await stored()).toEqual({ settings: { zoom: 2 } });
});
