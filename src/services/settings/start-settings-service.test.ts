/*
 * Checks the settings service against a real file in a temporary folder: what survives a restart,
 * which stored values are refused, how changes reach followers, and what happens when writing
 * fails. Most tests create the service directly; the one about pages starts it properly and
 * follows it from a test process.
 */
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { runtime } from '#mesh/services.ts';
import { JsonFileStore } from '#runtime/storage/node/json-file-store.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { createSettingsService, startSettingsService } from './start-settings-service.ts';

const timeout = 10_000;
const takeTelemetry = collectTelemetry();
const overrides = { disableAutoUpdate: 'disable-production-updater' };

/** As at a start of the application. */
const open = (file: string) => {
  // Every call makes a new store and new memory, so a second service on the same file knows only
  // what the first one wrote.
  const store = new JsonFileStore(file).namespace('settings');
  return createSettingsService({ store, overrides }).service;
};

test('settings survive a restart, except for those that each start sets', async () => {
  await using folder = await temporaryFolder();
  const file = join(folder.path, 'store.json');
  const first = open(file);
  expect(await first.getAll()).toEqual({ ...settingsDefaults, ...overrides });
  // Pinned because stored settings hold these ids: hashing another name or namespace would give
  // ids that no longer match them.
  expect(settingsDefaults.localFiles.systemDirectories[0]?.id).toBe(
    '38c7750f-94bc-560b-8b01-a7d342e7be5a',
  );
  // Not awaited on purpose. The `get` below already sees `eu`, because `set` changes the memory
  // before it waits for the disk.
  void first.set('region', 'eu');
  expect(await first.get('region')).toBe('eu');
  await first.set('disableAutoUpdate', '');
  const { settings } = JSON.parse(await readFile(file, 'utf8'));
  // The file keeps the empty string that was set, yet the next start lays its override over it
  // again.
  expect(settings).toEqual({ ...settingsDefaults, region: 'eu', disableAutoUpdate: '' });

  const second = open(file);
  expect(await second.getAll()).toEqual({ ...settingsDefaults, region: 'eu', ...overrides });
  await second.clear();
  // Clearing puts the plain defaults in memory, without the override, which comes back only with
  // another start.
  expect(await second.getAll()).toEqual(settingsDefaults);
  expect(JSON.parse(await readFile(file, 'utf8'))).toEqual({});
});

test('stored values of a wrong kind are as if there were none, and the others stay', async () => {
  await using folder = await temporaryFolder();
  const file = join(folder.path, 'store.json');
  // Each value differs in kind from its default: a number for a string, a string for an object, an
  // object for a list. `null` is refused for any setting.
  const wrong = { appShortcut: 42, localFiles: 'all', suggestedStacksDismissed: {}, region: null };
  // `true` passes where the default is 0, since switches can be written either way.
  // `ofAnotherVersion` has no default to compare with, so it is kept as it is.
  const right = { hideAppOnStartup: true, persistentAppShortcut: 'Alt+V', ofAnotherVersion: [1] };
  await writeFile(file, JSON.stringify({ settings: { ...wrong, ...right } }));
  expect(await open(file).getAll()).toEqual({ ...settingsDefaults, ...overrides, ...right });
});

test('pages get what they follow, and changes together', async () => {
  await using folder = await temporaryFolder();
  runtime.registerServiceStarted('settings');
  const store = new JsonFileStore(join(folder.path, 'store.json')).namespace('settings');
  const settings = await startSettingsService({ store });
  using page = startTestProcess();
  const batches: unknown[] = [];
  const states: unknown[] = [];
  const following = page
    .get('settings')
    .listenForSettings(['enableDarkMode', 'region'])
    .subscribe((batch) => batches.push(batch));
  following.add(
    page
      .get('settings')
      .listen(['enableTips', 'region'])
      .subscribe((state) => states.push(state)),
  );
  // Both followers must have their first values before anything changes; otherwise the changes
  // would be part of those first values and the counts below would be wrong.
  await vi.waitFor(() => expect([batches.length, states.length]).toEqual([1, 1]), { timeout });

  // Only `listen` follows `enableTips`, so this makes a new state but no batch. The three changes
  // of `enableDarkMode` fall into one batching period, and the batch is read at its end: it holds
  // 1, not 2 or 0.
  void settings.set('enableTips', 0);
  void settings.set('enableDarkMode', 0);
  void settings.set('enableDarkMode', 2);
  void settings.set('enableDarkMode', 1);
  await vi.waitFor(() => expect(batches).toHaveLength(2), { timeout });
  // Sent only after the second batch has arrived, so that it makes a third of its own.
  await settings.set('region', 'eu');
  await vi.waitFor(() => expect([batches.length, states.length]).toEqual([3, 3]), { timeout });
  following.unsubscribe();
  expect(batches).toEqual([
    { enableDarkMode: 2, region: '' },
    { enableDarkMode: 1 },
    { region: 'eu' },
  ]);
  expect(states).toEqual([
    { enableTips: 1, region: '' },
    { enableTips: 0, region: '' },
    { enableTips: 0, region: 'eu' },
  ]);
});

test('two windows change entries of one setting at once, and both changes stay', async () => {
  await using folder = await temporaryFolder();
  const settings = open(join(folder.path, 'store.json'));
  // Each call reads the present entries and replaces them without waiting in between, so the
  // second one builds on `{ a: true }` instead of an empty record.
  await Promise.all([
    settings.setEntry('dismissedTooltips', 'a', true),
    settings.setEntry('dismissedTooltips', 'b', true),
  ]);
  expect(await settings.get('dismissedTooltips')).toEqual({ a: true, b: true });
});

test('a setting that cannot be stored works, and the user learns of it once', async () => {
  await using folder = await temporaryFolder();
  const profile = join(folder.path, 'profile');
  await mkdir(profile);
  const file = join(profile, 'store.json');
  const settings = open(file);
  await settings.set('enableTips', 1);
  // Counts the notices since the previous call: the two checks below expect 1 and 1, not 1 and 2.
  const countNotices = async () => {
    const { counters } = await takeTelemetry();
    return counters.filter(({ metric }) => metric.name === 'non_fatal').length;
  };

  // Without its folder the file can't be written, and every change fails with `ENOENT`.
  await rm(profile, { recursive: true });
  await expect(settings.set('region', 'eu')).rejects.toThrow('ENOENT');
  await expect(settings.set('enableTips', 0)).rejects.toThrow('ENOENT');
  // The memory was changed before the write failed, so the new value stays in force.
  expect(await settings.get('region')).toBe('eu');
  expect(await countNotices()).toBe(1);

  await mkdir(profile);
  // The first write that works again also brings `region` to the file, whose own write had failed.
  // It resets the notice too, so the next failure is told once more.
  await settings.set('enableTips', 1);
  expect(JSON.parse(await readFile(file, 'utf8')).settings.region).toBe('eu');
  await rm(profile, { recursive: true });
  await expect(settings.set('enableTips', 0)).rejects.toThrow('ENOENT');
  expect(await countNotices()).toBe(1);
});
