/*
 * Runs the service against a made-up platform, with a real database and real files in a temporary
 * folder, so that settings, lists, disk checks and sign-out are tried together. One service serves
 * the tests, which steer it through settings$, applicationChanges$ and logout$. Their order
 * matters: the first one needs lists that are still empty, and the sign-out ends refreshing for
 * good, so a test that needs filled lists must come before it.
 */
import { execFileSync } from 'node:child_process';
import { mkdir, readFile, symlink, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import {
  BehaviorSubject,
  firstValueFrom,
  from,
  map,
  type Observable,
  Subject,
  throwError,
  toArray,
} from 'rxjs';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { get, getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { type KvStorage, openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { LocalFilesSettings } from '#services/settings/contract.ts';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { choosePlatform } from './choose-platform.ts';
import type { DesktopApplication, LocalFileEntry } from './contract.ts';
import type { FileSearch } from './file-search.ts';
import { type NativePlatform, unguarded } from './native-platform.ts';
import { startNativeService } from './start-native-service.ts';

const patience = { timeout: 30_000 };
const off: LocalFilesSettings = { enabled: false, systemDirectories: [], customDirectories: [] };
const settings$ = new BehaviorSubject(off);
const logout$ = new Subject<LogoutReason>();
const loggedOut = vi.fn();

const application = (name: string): DesktopApplication => ({
  name,
  path: `/${name}`,
  type: 'APPLICATION',
  icon: '',
  protocol: [],
});
const file = (filename: string, lastUsed = 0): LocalFileEntry => ({
  filename,
  path: '/a',
  type: '',
  itemTypes: [],
  lastUpdated: 0,
  lastUsed,
  size: 0,
});

/**
 * Notes comes twice, and applications are stored by name, so these four make a list of three.
 */
const getApplications = vi.fn(
  (): Observable<DesktopApplication> =>
    from(['Calculator', 'Microsoft Teams', 'Notes', 'Notes'].map(application)),
);
const searchFiles = vi.fn((_search: FileSearch): Observable<LocalFileEntry> => from([file('a')]));
const getRecentFiles = vi.fn(
  (_folders: readonly string[]): Observable<LocalFileEntry> =>
    from(
      // The last one was deleted meanwhile.
      [file('old plan', 1), file('new plan', 2), file('gone plan', 3)].map((it) => ({
        ...it,
        path: allowed,
      })),
    ),
);
const applicationChanges$ = new Subject<void>();
/**
 * There is no isKnown here, so whether a recent file still exists is asked of the real disk.
 */
const platform: NativePlatform = {
  ...unguarded,
  getApplications,
  followApplications: () => applicationChanges$,
  searchFiles,
  getRecentFiles,
  getGoogleDriveLocalPath: async () => null,
};

let folder: TemporaryFolder;
let allowed: string;
let database: KvStorage;

beforeAll(async () => {
  folder = await temporaryFolder();
  allowed = join(folder.path, 'Documents');
  // The two names start alike, so a check that compared only the first letters of a path would let
  // Documents-old pass for Documents. Each a.txt holds the name of its folder, which tells a test
  // which one was read.
  for (const name of ['Documents', 'Documents-old']) {
    await mkdir(join(folder.path, name));
    await writeFile(join(folder.path, name, 'a.txt'), name);
  }
  // alias is a second way into the allowed folder; link.txt lies inside that folder but leads out
  // of it.
  await symlink(join(folder.path, 'Documents'), join(folder.path, 'alias'));
  await symlink(join(folder.path, 'Documents-old/a.txt'), join(allowed, 'link.txt'));
  for (const name of ['old plan', 'new plan']) await writeFile(join(allowed, name), '');
  database = await openKvStorage(join(folder.path, 'local.db'));
  const main = startTestProcess();
  main.provide('settings', {
    get: (async () => settings$.value) as never,
    listen: (() => settings$.pipe(map((localFiles) => ({ localFiles })))) as never,
  });
  main.provide('logout', { registerService: () => logout$, completeService: loggedOut });
  main.provide('experimentation', {});
  main.provide('pelloc-utils', {});
  await startService('pelloc-native', () => startNativeService({ platform, database }), 'nonFatal');
});
afterAll(() => folder.remove());
afterEach(() => settings$.next(off));

/**
 * The folder's own enabled is false, yet it is searched: folders that the user added count
 * whatever this flag says.
 */
const allow = (path: string) =>
  settings$.next({
    ...off,
    enabled: true,
    customDirectories: [{ id: path, path, displayName: path, enabled: false }],
  });

const findApplications = async (query: string) => {
  const found = get('pelloc-native').searchApplications(query);
  return (await firstValueFrom(found.pipe(toArray()))).map(({ name }) => name);
};

test('applications are there soon after the first start, and forgive a typing error', async () => {
  await vi.waitFor(async () => expect(await findApplications('')).toHaveLength(3), patience);
  expect(await findApplications('calc')).toEqual(['Calculator']);
  expect(await findApplications('calcualtor')).toEqual(['Calculator']);
  expect(await findApplications('tames')).toEqual([]);
  expect(Object.keys((await database('native-application-cache').getAll()) ?? {})).toHaveLength(3);

  // Only the next call gets this list, and the signal below causes that call. Calculator is gone
  // afterwards because the list is replaced as a whole.
  getApplications.mockReturnValueOnce(from(['Notes', 'Paint'].map(application)));
  applicationChanges$.next();
  await vi.waitFor(async () => expect(await findApplications('')).toEqual(['Notes', 'Paint']));
});

test('files are searched in the allowed folders only, and a failure finds nothing', async () => {
  const search = (contentSearch?: boolean) =>
    firstValueFrom(
      get('pelloc-native').searchLocalFiles('a', ['/etc'], contentSearch).pipe(toArray()),
    );
  expect(await search()).toEqual([]);
  expect(searchFiles).not.toHaveBeenCalled();
  allow(allowed);
  expect(await search(true)).toEqual([file('a')]);
  // The caller passed /etc, but it does not arrive: the folders come from the settings.
  expect(searchFiles).toHaveBeenCalledWith(
    expect.objectContaining({ query: 'a', folders: [allowed], contentSearch: true }),
  );
  searchFiles.mockReturnValueOnce(throwError(() => new Error('broken')));
  expect(await search()).toEqual([]);
});

test('only files of the allowed folders can be read, wherever links lead', async () => {
  const read = (name: string) =>
    getp('pelloc-native').readFileContentFromDisk(join(folder.path, name));
  await expect(read('Documents/a.txt')).rejects.toThrow('Local file access is disabled');
  settings$.next({ ...off, enabled: true });
  await expect(read('Documents/a.txt')).rejects.toThrow('No search directories configured');
  // Allowed by its real path or by its link, the folder gives the same files, as links are
  // resolved on both sides before comparing.
  for (const path of [allowed, join(folder.path, 'alias')]) {
    allow(path);
    expect(atob(await read('Documents/a.txt'))).toBe('Documents');
    expect(atob(await read('alias/a.txt'))).toBe('Documents');
    // missing.txt would lie beside the allowed folder, so it gets the same answer as files that do
    // exist outside, and the caller can't tell the difference.
    for (const outside of ['Documents-old/a.txt', 'Documents/link.txt', 'missing.txt']) {
      await expect(read(outside)).rejects.toThrow('outside allowed directories');
    }
  }
  allow(allowed);
  await expect(read('Documents/missing.txt')).rejects.toThrow('ENOENT');
  execFileSync('mkfifo', [join(allowed, 'pipe.txt')]);
  await expect(read('Documents/pipe.txt')).rejects.toThrow('Only files');
});

test('another choice of folders renews the recent files; a sign-out forgets all, for good', async () => {
  const findRecent = async () => {
    const found = get('pelloc-native').searchRecentFiles('plan');
    return (await firstValueFrom(found.pipe(toArray()))).map(({ filename }) => filename);
  };
  // Only these are faked. The database and the file system still take real time, so the loops
  // below move the clock in steps and look again after each.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'],
  });
  try {
    allow(allowed);
    // After a change of folders, 10,000 milliseconds pass before files are read, so after 9000 the
    // list is still empty.
    await vi.advanceTimersByTimeAsync(9000);
    expect(await findRecent()).toEqual([]);
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(1000);
      // The newest comes first: lastUsed 2 before 1. The one with 3, gone plan, was never written
      // to the disk and is left out.
      expect(await findRecent()).toEqual(['new plan', 'old plan']);
    }, patience);
    expect(getRecentFiles).toHaveBeenLastCalledWith([allowed]);

    // Reading the recent files fails this time, and the old list has to survive. Its files stay
    // allowed because alias leads to the folder they are in.
    getRecentFiles.mockReturnValueOnce(throwError(() => new Error('broken')));
    allow(join(folder.path, 'alias'));
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(1000);
      expect(getRecentFiles).toHaveBeenLastCalledWith([join(folder.path, 'alias')]);
    }, patience);
    expect(await findRecent()).toHaveLength(2);

    // What is no longer allowed is gone at once, and from the disk.
    settings$.next(off);
    expect(await findRecent()).toEqual([]);
    await vi.waitFor(async () => {
      // Looks at the raw bytes, also of the write-ahead log, since a deleted row can leave its
      // text behind in either file.
      const files = ['local.db', 'local.db-wal'].map((name) => readFile(join(folder.path, name)));
      expect((await Promise.all(files)).some((file) => file.includes('new plan'))).toBe(false);
    }, patience);

    logout$.next('user--avatar_button');
    await vi.waitFor(() => expect(loggedOut).toHaveBeenCalledWith('pelloc-native'), patience);
    // A folder is allowed again and an hour passes, longer than the periods of 15 and 20 minutes,
    // so empty lists show that refreshing has ended.
    allow(allowed);
    await vi.advanceTimersByTimeAsync(3_600_000);
    expect([await findRecent(), await findApplications('')]).toEqual([[], []]);
  } finally {
    vi.useRealTimers();
  }
});

test('a system that we don’t know has no service, unless only a test wants to start', async () => {
  const options = { icons: {} as never, fileIndex: '' };
  expect(() => choosePlatform('freebsd', options)).toThrow(
    'getApplications not implemented on freebsd',
  );
  // With this variable set, an unknown system gets a platform whose list of applications ends
  // without an item.
  vi.stubEnv('PLAYWRIGHT_TEST_MODE', '1');
  const nothing = choosePlatform('freebsd', options);
  expect(await firstValueFrom(nothing.getApplications().pipe(toArray()))).toEqual([]);
  vi.unstubAllEnvs();
});
