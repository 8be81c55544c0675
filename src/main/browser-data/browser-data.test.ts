import { mkdir, utimes } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { temporaryFolder } from '#test/desktop.ts';
import {
  classifyBrowserSqliteCopy,
  getMtimeMs,
  pathExists,
  toCopyCleanupMode,
} from './browser-copies.ts';
import {
  chromiumTimeToUnixMs,
  firefoxTimeToUnixMs,
  unixMsToChromiumTime,
  unixMsToFirefoxTime,
} from './browser-time.ts';
import { escapeSqlLike } from './escape-sql-like.ts';
import { registerBrowserDataJobs } from './register-browser-data-jobs.ts';
import { groupUrlPatterns } from './url-patterns.ts';

test.each([
  ['havlund-vesk-browser-sqlite-a1B2c3', 'current'],
  ['chrome-sqlite-Zz9900', 'legacy'],
  ['havlund-vesk-browser-sqlite-a1B2c', undefined],
  ['havlund-vesk-browser-sqlite-a1B2c3d', undefined],
  ['havlund-vesk-browser-sqlite-a1B2c3\n', undefined],
  ['my-havlund-vesk-browser-sqlite-a1B2c3', undefined],
  ['my-chrome-sqlite-Zz9900', undefined],
])('the folder %j is a copy: %s', (name, kind) => {
  expect(classifyBrowserSqliteCopy(name)).toBe(kind);
});

test('only the exact values of the flag let copies be removed', () => {
  const values = ['DELETES', 'DRYRUN', 'deletes', true, undefined];
  expect(values.map(toCopyCleanupMode)).toEqual(['DELETES', 'DRYRUN', 'OFF', 'OFF', 'OFF']);
});

test('looks at files without failing', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'copy');
  expect([await pathExists(path), await getMtimeMs(path)]).toEqual([false, undefined]);
  await mkdir(path);
  await utimes(path, 1000, 2000);
  expect([await pathExists(path), await getMtimeMs(path)]).toEqual([true, 2_000_000]);
});

test('converts the times of browsers', () => {
  const june = Date.UTC(2022, 5, 18, 4, 26, 40);
  expect(chromiumTimeToUnixMs(13_300_000_000_000_000)).toBe(june);
  expect(unixMsToChromiumTime(june)).toBe(13_300_000_000_000_000);
  expect(firefoxTimeToUnixMs(june * 1000 + 999)).toBe(june);
  expect(unixMsToFirefoxTime(june)).toBe(june * 1000);
  expect(chromiumTimeToUnixMs(1)).toBe(0);
  for (const convert of [chromiumTimeToUnixMs, firefoxTimeToUnixMs]) {
    const unusable = [undefined, null, 0, -5, 5n as unknown as number];
    expect(unusable.map(convert)).toEqual(unusable.map(() => undefined));
  }
});

test('an escaped prefix matches itself and nothing else', () => {
  using database = new DatabaseSync(':memory:');
  const matches = database.prepare("SELECT ? LIKE ? ESCAPE '\\' AS matches");
  const prefix = '50%_off\\x';
  expect(escapeSqlLike(prefix)).toBe('50\\%\\_off\\\\x');
  const urls = ['50%_off\\x/more', '50%aoff\\x', '500_off\\x', '50%_offx'];
  expect(urls.map((url) => matches.get(url, `${escapeSqlLike(prefix)}%`)?.matches)).toEqual([
    1, 0, 0, 0,
  ]);
});

test('a domain has the patterns that name it', () => {
  const [figma, docs] = [/figma\.com\/file/, /docs\.google/];
  const patterns = groupUrlPatterns(['figma.com', 'docs.google.com', 'other.com'], [figma, docs]);
  expect([...patterns.values()]).toEqual([[figma], [docs], []]);
});

test('syncs at once and when other profiles are chosen, never twice at a time', async () => {
  using main = startTestProcess();
  const profiles$ = new BehaviorSubject({ browserProfiles: {} });
  main.provide('settings', { listen: (() => profiles$) as never });
  const runs: PromiseWithResolvers<void>[] = [];
  const cleanUp = vi.fn(async () => {});
  const subscription = registerBrowserDataJobs({
    runBrowserDbCopyCleanupJob: cleanUp,
    syncLocalBrowserData() {
      const run = Promise.withResolvers<void>();
      runs.push(run);
      return run.promise;
    },
  });
  const patience = { timeout: 20_000 };
  await vi.waitFor(() => expect([runs.length, profiles$.observed]).toEqual([1, true]), patience);
  expect(cleanUp).toHaveBeenCalledOnce();
  profiles$.next({ browserProfiles: { chrome: ['Default'] } });
  // The answer comes the same way as the change, and after it.
  await getp('settings').listen(['browserProfiles']);
  expect(runs).toHaveLength(1);

  runs[0]?.reject(new Error('The profile is gone'));
  await vi.waitFor(() => {
    profiles$.next({ browserProfiles: {} });
    expect(runs.length).toBeGreaterThan(1);
  }, patience);
  subscription.unsubscribe();
  for (const name of ['syncLocalBrowserData', 'cleanupStaleBrowserSqliteCopies']) {
    unregisterPeriodicJob(`pelloc/${name}`);
  }
});
