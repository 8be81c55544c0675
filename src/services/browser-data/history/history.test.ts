import { mkdir, readdir, utimes, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { expect, test } from 'vitest';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { makeBrowserHome } from '../testing/browser-home.ts';
import {
  chromiumTimeToUnixMs,
  firefoxTimeToUnixMs,
  unixMsToChromiumTime,
  unixMsToFirefoxTime,
} from './browser-time.ts';
import {
  classifyBrowserSqliteCopy,
  cleanupAbandonedBrowserDbCopies,
  toCopyCleanupMode,
} from './clean-up-copies.ts';
import { isIngestibleBrowserUrl } from './ingestible-page.ts';
import { queryBrowserHistory, readBrowserHistory } from './query-history.ts';
import { groupUrlPatterns } from './url-patterns.ts';

setCloudOrigin('https://cloud.example');
const profile = { browser: 'chrome', profile: 'Default' } as const;
const historyPath = '.config/google-chrome/Default/History';

/** What the user's apps are. */
function provideConnectors(main: ReturnType<typeof startTestProcess>) {
  main.provide('vesk-connectors', {
    getCachedOrListConnectors: async () => [
      {
        id_attrs: { id: 'c1', type: 'notion' },
        branding: { display_name: 'Notion', icon_src: 'light', icon_dark_src: 'dark' },
      },
    ],
  });
}

test('reads a history that its browser holds, and leaves no copy', async () => {
  await using home = await makeBrowserHome();
  using main = startTestProcess();
  provideConnectors(main);
  const path = await home.writeHistory(historyPath, [
    ['https://www.notion.so/plan', 'Launch plan', 13_350_000_000_000_000n],
    ['https://trello.com/c/a', 'Meeting notes', 13_350_000_060_000_000n],
    ['https://notes.example/', 'Start page', 13_350_000_060_000_000n],
    ['https://private.example/a', 'Nobody’s business', 13_350_000_060_000_000n],
    ['https://notes.example/b', '', 13_350_000_060_000_000n],
  ]);
  using browser = new DatabaseSync(path);
  browser.exec('PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 0; BEGIN EXCLUSIVE;');
  browser.exec(
    "INSERT INTO urls (url, title, last_visit_time) VALUES ('https://notes.example/c', 'Just seen', 1)",
  );
  browser.exec('COMMIT; BEGIN EXCLUSIVE;');

  const results = await readBrowserHistory(profile);
  expect(results.map(({ title, updatedAtMs }) => [title, updatedAtMs])).toEqual([
    ['Meeting notes', 1_705_526_460_000],
    ['Launch plan', 1_705_526_400_000],
    // Only in the file of latest changes.
    ['Just seen', 0],
  ]);
  expect(results[1]).toMatchObject({
    providerUpdateAtMs: 1_705_526_400_000,
    recordType: { '.tag': 'browser_tab' },
    connectorInfo: { connectorType: { '.tag': 'notion' }, connectorName: 'Notion' },
    fileTypeInfo: { id: 'c1', icon: { lightUrl: 'light', darkUrl: 'dark' } },
  });
  expect(results[0]?.connectorInfo.connectorType).toEqual({ '.tag': 'other' });
  expect(results[0]?.fileTypeInfo?.icon?.lightUrl).toContain(encodeURIComponent('trello.com'));
  expect(await readdir(home.temporaryFiles)).toEqual([]);

  const sinceTimestamp = 1_705_526_400_000;
  const later = await readBrowserHistory({ ...profile, sinceTimestamp });
  expect(later.map(({ title }) => title)).toEqual(['Meeting notes']);
  const prefixed = await readBrowserHistory({
    ...profile,
    urlPrefixFilter: ['https://%.example/a', 'https://private'],
    skipIngestionFilters: true,
  });
  expect(prefixed.map(({ title }) => title)).toEqual(['Nobody’s business']);
});

test('tells a history that can’t be read from one without news', async () => {
  await using home = await makeBrowserHome();
  expect(await readBrowserHistory(profile)).toEqual([]);
  const path = await home.write(historyPath, 'x'.repeat(5000));
  await expect(readBrowserHistory(profile)).rejects.toThrow();
  expect(await queryBrowserHistory(profile)).toEqual([]);
  expect(await readdir(home.temporaryFiles)).toEqual([]);
  // Nothing was written since: it isn't even opened.
  await utimes(path, 1000, 1000);
  expect(await readBrowserHistory({ ...profile, sinceTimestamp: 1_000_000 })).toEqual([]);
});

test('reads Firefox as well', async () => {
  await using home = await makeBrowserHome();
  using main = startTestProcess();
  provideConnectors(main);
  const path = await home.write('.mozilla/firefox/abc.default/places.sqlite', '');
  using browser = new DatabaseSync(path);
  browser.exec(`
    CREATE TABLE moz_places (id INTEGER PRIMARY KEY, url TEXT, title TEXT, last_visit_date INTEGER);
    INSERT INTO moz_places (url, title, last_visit_date)
    VALUES ('https://notes.example/a', 'Meeting notes', 1705526400000999), (NULL, 'Lost', 2);
  `);
  const results = await readBrowserHistory({ browser: 'firefox', profile: 'abc.default' });
  expect(results.map(({ title, updatedAtMs }) => [title, updatedAtMs])).toEqual([
    ['Meeting notes', 1_705_526_400_000],
  ]);
});

const title = 'Some page';
test.each([
  ['https://docs.google.com/document/d/1/edit', title, true],
  ['https://docs.google.com/document/u/0/', title, false],
  ['https://team.atlassian.net/wiki/spaces/A/pages/1', title, true],
  ['https://notes.example/plan', title, true],
  ['https://notes.example.evil.example/plan', title, false],
  ['https://evil.example/notes.example/plan', title, false],
  ['https://notes.example/whatever', title, true],
  ['https://notes.example/plan', 'Sign-in to notes', false],
  ['https://notes.example/plan', 'Please log in', false],
  ['https://notes.example/plan', 'Designing logins', true],
  ['https://notes.example/plan', 'notes.example', false],
  ['https://notes.example/plan', '', false],
  ['https://notes.example/', title, false],
  [`https://${buildSettings.makerWebHost}/scrivo/new`, title, false],
  ['no address', title, false],
])('%s, “%s” may be searched: %s', (url, title, isAllowed) => {
  expect(isIngestibleBrowserUrl(url, title, true)).toBe(isAllowed);
});

test('without being strict, only site and words count', () => {
  expect(isIngestibleBrowserUrl('https://notes.example/')).toBe(true);
  expect(isIngestibleBrowserUrl('https://notes.example/a%20sex%20b')).toBe(false);
  expect(isIngestibleBrowserUrl('https://private.example/')).toBe(false);
});

test('a domain has the patterns that name it', () => {
  const [figma, docs] = [/figma\.com\/file/, /docs\.google/];
  const patterns = groupUrlPatterns(['figma.com', 'docs.google.com', 'other.com'], [figma, docs]);
  expect([...patterns.values()]).toEqual([[figma], [docs], []]);
});

test('removes copies that a crash left behind, and nothing else', async () => {
  await using home = await makeBrowserHome();
  const marker = '.havlund-vesk-browser-sqlite';
  const folders = {
    'havlund-vesk-browser-sqlite-abandA': [marker, 'History', 'History-wal', 'History-shm'],
    'havlund-vesk-browser-sqlite-emptyA': [marker],
    'chrome-sqlite-legacy': ['places.sqlite'],
    'havlund-vesk-browser-sqlite-younga': [marker, 'History'],
    'havlund-vesk-browser-sqlite-others': [marker, 'History', 'thesis.txt'],
    'havlund-vesk-browser-sqlite-bothAB': [marker, 'History', 'places.sqlite'],
    'havlund-vesk-browser-sqlite-noMark': ['History'],
    'chrome-sqlite-marked': [marker, 'History'],
    'somebody-elses-abcdef': [marker],
  };
  for (const [name, files] of Object.entries(folders)) {
    const folder = join(home.temporaryFiles, name);
    await mkdir(folder);
    for (const file of files) await writeFile(join(folder, file), '');
    if (!name.endsWith('younga')) await utimes(folder, 1000, 1000);
  }
  const clean = cleanupAbandonedBrowserDbCopies;
  expect(await clean('OFF')).toEqual({ candidateCount: 0, removedCount: 0, failedCount: 0 });
  expect(await clean('DRYRUN')).toEqual({ candidateCount: 3, removedCount: 0, failedCount: 0 });
  expect(await clean('DELETES')).toEqual({ candidateCount: 3, removedCount: 3, failedCount: 0 });
  const kept = Object.keys(folders).slice(3).toSorted();
  expect((await readdir(home.temporaryFiles)).toSorted()).toEqual(kept);
});

test.each([
  ['havlund-vesk-browser-sqlite-a1B2c3', 'current'],
  ['chrome-sqlite-Zz9900', 'legacy'],
  ['havlund-vesk-browser-sqlite-a1B2c', undefined],
  ['havlund-vesk-browser-sqlite-a1B2c3d', undefined],
  ['havlund-vesk-browser-sqlite-a1B2c3\n', undefined],
  ['my-havlund-vesk-browser-sqlite-a1B2c3', undefined],
])('the folder %j is a copy: %s', (name, kind) => {
  expect(classifyBrowserSqliteCopy(name)).toBe(kind);
});

test('only the exact values of the flag let copies be removed', () => {
  const values = ['DELETES', 'DRYRUN', 'deletes', true, undefined];
  expect(values.map(toCopyCleanupMode)).toEqual(['DELETES', 'DRYRUN', 'OFF', 'OFF', 'OFF']);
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
