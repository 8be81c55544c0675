/*
 * Runs the service once, in a test process whose other services are fakes, and lets all tests
 * share it. The settings live in one `BehaviorSubject`: what the service writes goes there, and
 * the tests read the outcome from the same place. The order at the top matters: the fakes are
 * provided first, then the service starts, and a snapshot is taken once the cloud folders are in
 * the list. Each test begins from that snapshot.
 */
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import { BehaviorSubject, map } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LocalFilesSettings } from '#services/settings/contract.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import type { AddFolderResult } from './contract.ts';
import { startLocalFileSettingsService } from './start-local-file-settings-service.ts';

const stored$ = new BehaviorSubject<LocalFilesSettings>(settingsDefaults.localFiles);
const requestFolderPermissions = vi.fn(async (_folder: string) => true);
const openFolderPicker = vi.fn(async (): Promise<string | null> => null);
const others = startTestProcess();
const write = vi.fn(async () => {});
others.provide('settings', {
  get: (async () => stored$.value) as never,
  set: (async (_key: string, value: LocalFilesSettings) => {
    // The value is stored before `write` can reject, which leaves a change in force although
    // writing it failed.
    stored$.next(value);
    await write();
  }) as never,
  listen: (() => stored$.pipe(map((localFiles) => ({ localFiles })))) as never,
});
others.provide('pelloc-native', {
  requestFolderPermissions,
  getGoogleDriveLocalPath: async () => '/cloud/GoogleDrive-ada',
  getHavlundLocalPath: async () => '/cloud/Havlund (Team)',
});
others.provide('pelloc-folder-picker', { openFolderPicker });
const documents = tmpdir();
await startService(
  'local-file-settings',
  () => startLocalFileSettingsService({ documents }),
  'nonFatal',
);
const settings = getp('local-file-settings');
const names = () => stored$.value.systemDirectories.map(({ displayName }) => displayName);
// The start doesn't wait for the cloud folders. Two of them join the three default ones, and only
// with all five is the snapshot below complete.
await vi.waitFor(() => expect(names()).toHaveLength(5), { timeout: 20_000 });

const fresh = stored$.value;
/**
 * By position: Havlund, whose path isn't expected on the disk, then Google Drive, skipped here,
 * then Desktop and Documents.
 */
const [missing, , desktop, documentsFolder] = fresh.systemDirectories;
const isEnabled = (id = '') =>
  stored$.value.systemDirectories.find((folder) => folder.id === id)?.enabled;

beforeEach(() => {
  stored$.next(fresh);
  requestFolderPermissions.mockClear().mockResolvedValue(true);
});

test('folders of cloud storage come first, under their own names', async () => {
  expect(names()).toEqual([
    'Havlund (Team)',
    'GoogleDrive-ada',
    'Desktop',
    'Documents',
    'Downloads',
  ]);
  const paths = await settings.getSystemFolderPaths();
  expect(paths[documentsFolder?.id ?? '']).toBe(documents);
  expect(paths[missing?.id ?? '']).toBeUndefined();
});

test('changes at the same time don’t lose each other', async () => {
  const ids = [desktop?.id ?? '', documentsFolder?.id ?? ''];
  await Promise.all([
    ...ids.map((id) => settings.toggleSystemDirEnabled(id, true)),
    settings.toggleLocalFilesEnabled(true),
  ]);
  // Each change writes the whole setting. Run side by side, all three would start from the same
  // copy and the last write would undo the other two.
  expect([...ids.map(isEnabled), stored$.value.enabled]).toEqual([true, true, true]);
});

test('a folder that the user doesn’t let us read stays off', async () => {
  requestFolderPermissions.mockResolvedValue(false);
  expect(await settings.toggleSystemDirEnabled(desktop?.id ?? '', true)).toBe(false);
  // `~/Desktop` is asked for as `desktop`: without the home prefix and in lower case.
  expect(requestFolderPermissions).toHaveBeenCalledWith('desktop');
  expect(isEnabled(desktop?.id)).toBe(false);
  expect(await settings.toggleSystemDirEnabled('unknown', true)).toBe(false);
  // Switching off asks for no permission, so the refusal doesn't count here.
  expect(await settings.toggleSystemDirEnabled(desktop?.id ?? '', false)).toBe(true);
});

test('a change that can’t be written to the disk is made all the same', async () => {
  write.mockRejectedValueOnce(new Error('ENOSPC'));
  expect(await settings.toggleSystemDirEnabled(desktop?.id ?? '', true)).toBe(true);
  expect(isEnabled(desktop?.id)).toBe(true);
});

// The `-old` paths share their beginning with a listed folder but don't lie in it, hence `added`.
test.each<[string | null, Partial<AddFolderResult>]>([
  [null, { status: 'cancelled' }],
  [join(homedir(), 'Desktop'), { status: 'duplicate', existingName: 'Desktop' }],
  [documents, { status: 'duplicate', existingName: 'Documents' }],
  [`${documents}/Work`, { status: 'covered_by_system_folder', parentName: 'Documents' }],
  [`${documents}-old`, { status: 'added' }],
  [join(homedir(), 'Downloads/a'), { status: 'permission_denied', parentName: 'Downloads' }],
  ['/projects/a', { status: 'covered_by_user_folder', parentName: 'projects' }],
  ['/projects-old', { status: 'added' }],
])('adding %s answers %j', async (path, expected) => {
  await settings.toggleSystemDirEnabled(documentsFolder?.id ?? '', true);
  openFolderPicker.mockResolvedValueOnce('/projects');
  expect(await settings.openFolderPicker()).toMatchObject({ status: 'added' });
  // Refused only from here on, since enabling Documents above needs a yes. Downloads is still off,
  // so a folder in it depends on this answer.
  requestFolderPermissions.mockResolvedValue(false);

  openFolderPicker.mockResolvedValueOnce(path);
  const result = await settings.openFolderPicker();
  expect(result).toMatchObject(expected);
  // The first one is `/projects`, added above.
  const added = stored$.value.customDirectories.slice(1);
  expect(added).toEqual(result.status === 'added' ? [result.folder] : []);
  for (const { id } of added) await settings.removeCustomFolder(id);
  expect(stored$.value.customDirectories).toHaveLength(1);
});
