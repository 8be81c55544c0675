/*
 * Tests when downloads start, wait and report failure, with a feed whose downloads end only when a
 * test settles them. Events are pushed in by hand, so no network or disk is involved.
 */
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { FeedEvent } from './feed-client.ts';
import { FeedUpdates } from './feed-updates.ts';

function start(canInstall: boolean) {
  const events$ = new Subject<FeedEvent>();
  // Each call adds an entry, with its signal and the means to settle it.
  const downloads: (PromiseWithResolvers<void> & { signal: AbortSignal })[] = [];
  const feed = {
    events$,
    downloadUpdate(signal: AbortSignal) {
      const download = { ...Promise.withResolvers<void>(), signal };
      downloads.push(download);
      return download.promise;
    },
    checkForUpdates: async () => ({ version: '2.0.0', files: [] }),
    install: async () => {},
    isNewer: () => true,
  };
  const downloadFailed = vi.fn();
  const options = { hasOtherUpdater: false, quitForInstall: () => {}, downloadFailed };
  const updates = new FeedUpdates({ ...options, canInstall, createFeed: () => feed }, false);
  const find = async () => {
    events$.next({ type: 'update-available', version: '2.0.0' });
    // The download starts in a promise callback; setImmediate runs after those.
    await new Promise(setImmediate);
  };
  return { updates, downloads, find, downloadFailed };
}

test('a newer version is fetched where it can be installed', async () => {
  const [packaged, sources] = [start(true), start(false)];
  await Promise.all([packaged.find(), sources.find()]);
  expect([packaged.downloads.length, sources.downloads.length]).toEqual([1, 0]);
});

test('a download begins when the one that it replaces has tidied up', async () => {
  const { updates, downloads, find } = start(true);
  await find();
  await updates.check(true);
  expect(downloads[0]?.signal.aborted).toBe(true);
  await find();
  // The second download is queued behind the first, which was aborted but hasn't settled yet.
  // Rejecting it below lets the second begin.
  expect(downloads).toHaveLength(1);
  downloads[0]?.reject(new Error('aborted'));
  await vi.waitFor(() => expect(downloads).toHaveLength(2));
});

test('a download that fails is told to who has asked for it', async () => {
  const { updates, downloads, find, downloadFailed } = start(true);
  // The mock isn't reset between rounds, so the counts add up: none after the unasked check, one
  // after the asked one.
  for (const [isAskedFor, times] of [
    [false, 0],
    [true, 1],
  ] as const) {
    await updates.check(isAskedFor);
    await find();
    downloads.at(-1)?.reject(new Error('ENOSPC'));
    await new Promise(setImmediate);
    expect(downloadFailed).toHaveBeenCalledTimes(times);
  }
});
