import { mkdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { BehaviorSubject, of } from 'rxjs';
import { afterAll, expect, test, vi } from 'vitest';
import { startCloud } from '#cloud/start-cloud.ts';
import type { Host } from '#host/host.ts';
import { get, getp } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { absentQvornUpdater } from './qvorn-updater.ts';
import { startUpdaterService } from './start-updater-service.ts';
import { packRelease } from './testing/pack-release.ts';

const cloud = await startCloud();
setCloudOrigin(cloud.origin);
const setting$ = new BehaviorSubject({ disableAutoUpdate: '' });
const callApiV2 = vi.fn(async () => ({}));
const others = startTestProcess();
others.provide('vesk-auth', {
  getUpdaterId: async () => undefined,
  listenForAccount: () => of({ account_id: 'a' }, { account_id: 'a', email: 'a@example' }),
});
const set = vi.fn(async () => {});
others.provide('settings', { get: async () => '' as never, set, listen: () => setting$ as never });
const restart = vi.fn(async () => {});
others.provide('pelloc-exit', { restart });
others.provide('hvk-api', { callApiV2 });
afterAll(() => cloud.close().catch(() => {}));

test('who asks for a newer version hears what the feed knows, or that it gave no answer', async () => {
  await using folder = await temporaryFolder();
  const applicationFolder = join(folder.path, 'application');
  await mkdir(applicationFolder);
  const app = { platform: 'linux', version: '1.0.0', isPackaged: true };
  const host = { app, windows: { all: () => [] as const } } as unknown as Host;
  const qvorn = { getUpdaterId: async () => 'updater' };
  await startUpdaterService(host, applicationFolder, { ...absentQvornUpdater, ...qvorn });
  const heard: string[] = [];
  get('pelloc-auto-updater')
    .listenForUpdateNotifications()
    .subscribe((notification) => heard.push(notification));

  await vi.waitFor(
    () =>
      expect(callApiV2).toHaveBeenCalledWith(
        'omaha4Link',
        { updater_id: 'updater', app_id: 'vesk-desktop' },
        'user',
      ),
    10_000,
  );
  await getp('pelloc-auto-updater').manualCheckForUpdates();
  const contents = await packRelease(folder.path, 'new');
  await cloud.control.publishRelease({ version: '1.1.0', contents });
  await getp('pelloc-auto-updater').manualCheckForUpdates();
  // Nobody looks at the application, so the new one begins without a window.
  await vi.waitFor(() => expect(restart).toHaveBeenCalledOnce(), 10_000);
  expect(set.mock.calls).toEqual([['hideAppOnStartupBecauseJustUpdated', 1]]);
  expect(await readFile(join(applicationFolder, 'version'), 'utf8')).toBe('new');
  await cloud.close();
  await getp('pelloc-auto-updater').manualCheckForUpdates();
  const starting = 'update-check-starting';
  expect(heard).toEqual([
    ...[starting, 'update-not-available'],
    ...[starting, 'update-available'],
    ...[starting, 'error'],
  ]);
  expect(callApiV2).toHaveBeenCalledOnce();
});
