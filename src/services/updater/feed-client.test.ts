/*
 * Drives the feed client end to end, with a cloud started for the tests and real folders on disk,
 * so that packing, hashing, unpacking and renaming really happen. One client goes through three
 * checks in a row: no newer version, a release with a wrong hash, then a right one. A second test
 * serves an answer without end and expects the check to give up.
 */
import { once } from 'node:events';
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { afterAll, expect, test } from 'vitest';
import { startCloud } from '#cloud/start-cloud.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { FeedClient } from './feed-client.ts';
import { packRelease } from './testing/pack-release.ts';

const cloud = await startCloud();
afterAll(() => cloud.close());

test('a newer release takes the place of the application, one that was changed on the way never', async () => {
  await using folder = await temporaryFolder();
  const applicationFolder = join(folder.path, 'application');
  await mkdir(applicationFolder);
  await writeFile(join(applicationFolder, 'version'), 'old');
  const feed = new FeedClient({
    feedUrl: `${cloud.origin}/updates/vesk/update_check/latest.json?version=1.0.0`,
    currentVersion: '1.0.0',
    applicationFolder,
  });
  const events: string[] = [];
  feed.events$.subscribe(({ type }) => events.push(type));
  const download = () => feed.downloadUpdate(new AbortController().signal);

  // The feed's version equals the current one, so no release is kept. The download then throws
  // before it emits anything, which is why the first row of events below has no 'error'.
  expect(await feed.checkForUpdates()).toMatchObject({ version: '1.0.0' });
  await expect(download()).rejects.toThrow('no update');

  const contents = await packRelease(folder.path, 'new');
  // This hash can't match: a SHA-512 digest in base64 has 88 characters.
  await cloud.control.publishRelease({ version: '1.1.0', contents, sha512: 'AAAA' });
  await feed.checkForUpdates();
  await expect(download()).rejects.toThrow("isn't the one");
  await expect(feed.install()).rejects.toThrow('no update');

  await cloud.control.publishRelease({ version: '1.1.0', contents });
  await feed.checkForUpdates();
  await download();
  // The download unpacks beside the application; the old version stays in place until install().
  expect(await readFile(join(applicationFolder, 'version'), 'utf8')).toBe('old');
  await feed.install();
  expect(await readFile(join(applicationFolder, 'version'), 'utf8')).toBe('new');
  // Neither the `.next` folder, its archive nor the `.former` folder may be left behind.
  expect((await readdir(folder.path)).sort()).toEqual(['application', 'packed', 'packed.tar.gz']);
  expect(events.filter((type) => type !== 'download-progress')).toEqual([
    ...['checking-for-update', 'update-not-available'],
    ...['checking-for-update', 'update-available', 'error'],
    ...['checking-for-update', 'update-available', 'update-downloaded'],
  ]);
});

test('a feed that never ends is given up', async () => {
  const server = createServer((_, response) => {
    Readable.from(endlessly('"'.padEnd(64_000))).pipe(response);
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const address = server.address();
  const feed = new FeedClient({
    feedUrl: `http://127.0.0.1:${typeof address === 'object' && address?.port}`,
    currentVersion: '1.0.0',
    applicationFolder: '/nowhere',
  });
  await expect(feed.checkForUpdates()).rejects.toThrow('longer than');
  // close() waits for open connections to end, so they are dropped first.
  server.closeAllConnections();
  server.close();
});

function* endlessly(text: string) {
  while (true) yield text;
}
