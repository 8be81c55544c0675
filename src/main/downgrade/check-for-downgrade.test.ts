import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { checkForDowngrade } from './check-for-downgrade.ts';
import { currentSchemaVersions } from './data-schemas.ts';

/** Names of what can't be removed, as when another program holds it open. */
const held = vi.hoisted(() => new Set<string>());
vi.mock('node:fs/promises', async (importActual) => {
  const actual = await importActual<typeof import('node:fs/promises')>();
  const rm: typeof actual.rm = async (path, options) => {
    if (held.has(basename(String(path)))) throw Object.assign(new Error(), { code: 'EBUSY' });
    await actual.rm(path, options);
  };
  return { ...actual, rm };
});

let folder: TemporaryFolder;

beforeEach(async () => {
  folder = await temporaryFolder();
});
afterEach(async () => {
  held.clear();
  await folder.remove();
});

const pathOf = (name: string) => join(folder.path, name);
const readLastRun = async () => JSON.parse(await readFile(pathOf('last-run.json'), 'utf8'));

async function leave(lastRun: object): Promise<void> {
  await writeFile(pathOf('last-run.json'), JSON.stringify(lastRun));
}

/** A database as the newer version left it, somebody being signed in. */
async function leaveDatabase(): Promise<void> {
  const storage = await openKvStorage(pathOf('pelloc.db'));
  await storage('vesk-auth').set('accessToken', 'secret');
  await storage('stacks').set('list', ['in a new form']);
}

test('an older version clears what it could not read and keeps the user signed in', async () => {
  const { files, dbNamespaces } = currentSchemaVersions;
  await leave({
    version: '2.1.0',
    schemaVersions: { files: { ...files, windows: 99 }, dbNamespaces },
  });
  await leaveDatabase();
  for (const name of ['records.json', 'windows.json']) await writeFile(pathOf(name), '{}');
  await mkdir(pathOf('browser/Default'), { recursive: true });

  expect(await checkForDowngrade(folder.path, '2.0.9')).toEqual({ didCleanup: true });
  const left = await readdir(folder.path);
  expect(left).toContain('records.json');
  expect(left).not.toContain('windows.json');
  expect(left).not.toContain('browser');
  const storage = await openKvStorage(pathOf('pelloc.db'));
  expect(await storage('vesk-auth').getAll()).toEqual({ accessToken: 'secret' });
  expect(await storage('stacks').getAll()).toEqual({});
  expect(await readLastRun()).toMatchObject({ version: '2.0.9' });
  // The next start finds nothing to do.
  expect(await checkForDowngrade(folder.path, '2.0.9')).toEqual({ didCleanup: false });
});

test('a sign-in in an unknown form goes as well', async () => {
  await leave({ version: '2.1.0' });
  await leaveDatabase();
  expect(await checkForDowngrade(folder.path, '2.0.9')).toEqual({ didCleanup: true });
  expect(await readdir(folder.path)).toEqual(['last-run.json']);
});

test('what cannot be removed is tried again at the next starts, though not for ever', async () => {
  await leave({ version: '2.1.0' });
  await mkdir(pathOf('browser'));
  held.add('wharl.db').add('browser');
  const states = [];
  for (let start = 1; start <= 4; start++) {
    expect(await checkForDowngrade(folder.path, '2.0.9')).toEqual({ didCleanup: false });
    const { version, cleanupAttempts } = await readLastRun();
    states.push([version, cleanupAttempts]);
  }
  expect(states).toEqual([
    ['2.1.0', 1],
    ['2.1.0', 2],
    ['2.1.0', 3],
    ['2.0.9', undefined],
  ]);

  // The browser makes its profile anew by itself.
  await leave({ version: '2.1.0' });
  held.delete('wharl.db');
  expect(await checkForDowngrade(folder.path, '2.0.9')).toEqual({ didCleanup: true });
});

test.each([
  ['no last run', undefined],
  ['the same version with a clean-up pending', { version: '2.0.9', cleanupAttempts: 2 }],
  ['an older version', { version: '2.0.8' }],
  ['no version', { lastRunAt: 'yesterday' }],
  ['a version that is none', { version: 'newest' }],
])('after %s nothing is removed', async (_, lastRun) => {
  if (lastRun) await leave(lastRun);
  await writeFile(pathOf('pelloc.db'), '');
  expect(await checkForDowngrade(folder.path, '2.0.9')).toEqual({ didCleanup: false });
  expect(await readdir(folder.path)).toContain('pelloc.db');
  const { version, cleanupAttempts, schemaVersions } = await readLastRun();
  expect({ version, cleanupAttempts }).toEqual({ version: '2.0.9', cleanupAttempts: undefined });
  expect(schemaVersions).toEqual(currentSchemaVersions);
});
