/*
 * Runs the record with defaults over a queued namespace and a real database file, as one store
 * opened twice. Values stored beforehand show what defaults replace and what they leave alone.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { openKvStorage } from './node/kv-database.ts';
import { QueuedStorage } from './queued-storage.ts';
import { StorageWithDefaults } from './with-defaults.ts';

interface Account {
  name?: string | undefined;
  isTraced: boolean;
  environment: string;
}

test('a record with defaults over a namespace with values for each run', async () => {
  await using folder = await temporaryFolder();
  const storage = await openKvStorage(join(folder.path, 'local.db'));
  const namespace = storage('sign-in');
  await namespace.set('isTraced', null);
  await namespace.set('environment', 'stage');
  await namespace.set('old', 1);
  const defaults: Account = { name: undefined, isTraced: false, environment: 'prod' };
  const open = (run: number) =>
    new StorageWithDefaults(new QueuedStorage(namespace, { run }), defaults);

  const account = open(1);
  // The stored null counts as present when defaults are written, but a single read falls back to
  // the default. `getAll` lays stored values over the defaults, so there the null remains.
  expect(await account.get('isTraced')).toBe(false);
  expect(await account.get('environment')).toBe('stage');
  expect(await account.getAll()).toEqual({
    name: null,
    isTraced: null,
    environment: 'stage',
    old: 1,
    run: 1,
  });

  // Not waited for: what follows sees it all the same.
  void account.set('name', 'Ada');
  expect(await account.get('name')).toBe('Ada');
  void account.assign({ isTraced: true, environment: undefined });
  expect(await account.pick('isTraced', 'environment')).toEqual({
    isTraced: true,
    environment: 'prod',
  });
  const later = open(2);
  expect(await later.get('name')).toBe('Ada');
  // This read goes past both queues. It finds 2 because the awaited read of the name was queued
  // after the write of `run`.
  expect(await namespace.get('run')).toBe(2);

  await later.clear();
  // The undefined name in the defaults doesn't matter to `toEqual`.
  expect(await later.getAll()).toEqual(defaults);
  expect(await namespace.getAll()).toEqual({});
});
