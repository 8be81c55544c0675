/*
 * Tests the local index through its service methods, with a real engine on a database file in a
 * temporary folder. Each test starts with a new folder, service and set of flags. Additions are
 * stored first and indexed 5000 ms later, a delay that is skipped with the fake clock. The
 * indexing itself takes real time, so a lookup that depends on it is often retried until it
 * succeeds. A test may put another service into `wharl`; the one it leaves there is cleared at the
 * end.
 */
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { chatAppOrigin } from '#typeahead/is-on-this-machine.ts';
import type { WharlIndexEntry, WharlService } from './contract.ts';
import { LocalEngine } from './engine/local-engine.ts';
import { isWharlHardwareSupported, type Processor } from './hardware-support.ts';
import { createWharlService, startWharlService } from './start-wharl-service.ts';

const patience = { timeout: 20_000, interval: 20 };
let folder: TemporaryFolder;
let wharl: WharlService;
let main: TestProcess;
/**
 * Read by the stub on each call, so a test can switch a flag midway. A flag without an entry is
 * off.
 */
let flags: Record<string, boolean>;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  folder = await temporaryFolder();
  flags = { vesk_2025_10_02_enable_wharl: true };
  main = startTestProcess();
  main.provide('experimentation', {
    getCachedOrFetchFeatureValue: async (name) => flags[name] ?? false,
  });
  // Made without being provided to other services and without a logout callback; the sign-out test
  // starts a service that has both.
  wharl = createWharlService(options());
});
afterEach(async () => {
  vi.useRealTimers();
  // Closes the engine and deletes its file, so it has to come before the folder is removed.
  await wharl.clearWharl();
  main.stop();
  await folder.remove();
});

/**
 * A function, because the folder is another one for each test and its path is known only after
 * beforeEach.
 */
const options = () => ({
  openEngine: (path: string) => new LocalEngine(path),
  path: join(folder.path, 'wharl.db'),
});

/**
 * The title is also the uuid, so two entries with the same title replace each other unless
 * `fields` brings a uuid. `more` goes only into the indexed text, not into the stored result.
 */
function entry(title: string, fields: Partial<SearchResult> = {}, more = ''): WharlIndexEntry {
  const connectorInfo = {
    connectorId: '',
    connectorName: '',
    displayName: '',
    connectorIconUrl: '',
    connectorType: 'other',
    platform: null,
  };
  const recordType = { '.tag': 'document' };
  return {
    searchResult: {
      ...blankSearchResult,
      uuid: title,
      title,
      connectorInfo,
      recordType,
      ...fields,
    },
    contentToIndex: `${title} ${more}`,
  };
}

async function add(...entries: WharlIndexEntry[]) {
  await wharl.addToWharl(entries);
  // Just enough for the timer to fire. This doesn't wait for the indexing that the timer starts,
  // so callers may have to retry their first lookup.
  await vi.advanceTimersByTimeAsync(5000);
}
const find = async (...search: Parameters<typeof wharl.searchWharl>) =>
  (await wharl.searchWharl(...search)).map(({ title }) => title);

test('finds documents by what they are about, misspelt and half-typed', async () => {
  await add(
    entry('Time off policy 2026'),
    entry('Quarterly business review', {}, 'Numbers of the third quarter, with all regions'),
    entry('Outage of 3 May: postmortem'),
    entry('東京の予算'),
    entry('Lunch menu'),
  );
  // Waits for the entry that was added last; the lookups after it run once, without retries.
  await vi.waitFor(async () => expect(await find('lunch')).toEqual(['Lunch menu']), patience);
  // Each query matches in another way: by meaning without a shared word (vacation, incident), by
  // the beginning of a word, despite typing errors, by words of the content in another form, and
  // in a script that puts no spaces between words.
  const expected = {
    vacation: 'Time off policy 2026',
    incident: 'Outage of 3 May: postmortem',
    quar: 'Quarterly business review',
    'bussines reveiw': 'Quarterly business review',
    'numbers by region': 'Quarterly business review',
    予算: '東京の予算',
  };
  for (const [query, title] of Object.entries(expected)) {
    // The query stands on both sides only so that a failure tells which one it was.
    expect([query, (await find(query))[0]]).toEqual([query, title]);
  }
  // The second query has quotes, a star and blanks but no word, and has to end as empty as one
  // that fits nothing.
  expect([await find('zebra crossing'), await find(' "* ')]).toEqual([[], []]);

  const [exact] = await wharl.searchWharl('quarterly business review');
  const [begun] = await wharl.searchWharl('quar');
  expect(exact?.relevanceScore).toBeLessThanOrEqual(1);
  // If the half-typed query found nothing, its score would count as 1, which the exact one can't
  // exceed, so the check would fail.
  expect(exact?.relevanceScore).toBeGreaterThan(begun?.relevanceScore ?? 1);
  expect(begun?.relevanceScore).toBeGreaterThan(0);
});

// The first addition alone would be due at 5 s, but the second at 4 s starts the wait again. So
// nothing is found at 8 s, and the timer fires at 9 s.
test('takes in additions 5 s after the last one, and later ones in place of earlier ones', async () => {
  await wharl.addToWharl([entry('Budget draft', { uuid: '1' })]);
  await vi.advanceTimersByTimeAsync(4000);
  await wharl.addToWharl([entry('Budget final', { uuid: '1' })]);
  await vi.advanceTimersByTimeAsync(4000);
  expect(await find('budget')).toEqual([]);
  await vi.advanceTimersByTimeAsync(1000);
  await vi.waitFor(async () => expect(await find('budget')).toEqual(['Budget final']), patience);
  // The later entry has the same uuid, so the words of the earlier one must be gone too, not only
  // its title.
  expect(await find('draft')).toEqual([]);
  // Removal reads only the uuid, hence the empty title, and takes effect without waiting for the
  // indexing timer.
  await wharl.removeFromWharl([entry('', { uuid: '1' }).searchResult]);
  expect(await find('budget')).toEqual([]);
});

test('a time that is no date costs neither its document nor the next', async () => {
  // 1.7e18 is beyond the 8.64e15 ms that a Date can hold, and toISOString would throw on it. The
  // entry is stored with an empty time instead, so the loop goes on to the second one.
  await add(entry('Budget old', { providerUpdateAtMs: 1.7e18 }), entry('Budget new'));
  await vi.waitFor(async () => expect(await find('budget')).toHaveLength(2), patience);
});

test('filters narrow the search, and chats show only while they are switched on', async () => {
  // Months count from 0, so 4 is May.
  const may = Date.UTC(2026, 4, 1);
  const creator = { email: 'Zoe@example.com', displayName: 'Zoe Papadakis' };
  // Here the connector type is a tagged object, while the plain entries have a string.
  const app = (type: string) => ({
    ...entry('').searchResult.connectorInfo,
    connectorType: { '.tag': type },
  });
  await add(
    entry('Plan A', { connectorInfo: app('notion'), providerUpdateAtMs: may, creator }),
    entry('Plan B', {
      connectorInfo: app('jira'),
      fileTypeInfo: { id: 'issue' },
      recordType: { '.tag': 'browser_tab' },
      channel: { id: 'C2', name: 'plans' },
    }),
    entry('Plan C', { dataSource: { origin: chatAppOrigin } }),
  );
  // Three were added but two show: Plan C comes from the chat app, whose flag is still off.
  await vi.waitFor(async () => expect(await find('plan')).toHaveLength(2), patience);

  const connector = (connectorId: string) =>
    ({ id: connectorId, type: 'connector', parameters: { connectorId } }) as const;
  // Two connectors widen the search, as either may match. Plan B counts as browser history by its
  // record type, although its connector is jira. Mail addresses and names match whatever their
  // case, and a part of the name is enough. The start of a time range is included: `may` finds
  // Plan A, `may + 1` doesn't.
  const cases: [NonNullable<Parameters<typeof find>[1]>['filters'], string[]][] = [
    [[connector('notion')], ['Plan A']],
    [
      [connector('notion'), connector('jira')],
      ['Plan A', 'Plan B'],
    ],
    [[connector('browser_history')], ['Plan B']],
    [[{ id: '', type: 'contentType', parameters: { key: 'issue' } }], ['Plan B']],
    [[{ id: '', type: 'person', parameters: { email: 'zoe@example.com' } }], ['Plan A']],
    [[{ id: '', type: 'person', parameters: { displayName: 'papadakis' } }], ['Plan A']],
    [[{ id: '', type: 'lastUpdated', parameters: { start: may, end: may + 1 } }], ['Plan A']],
    [[{ id: '', type: 'lastUpdated', parameters: { start: may + 1 } }], []],
    [[{ id: '', type: 'channel', parameters: { channelId: 'C1' } }], []],
    [[{ id: '', type: 'channel', parameters: { channelName: 'plans' } }], ['Plan B']],
  ];
  for (const [filters = [], titles] of cases) {
    expect((await find('plan', { filters })).sort()).toEqual(titles);
  }
  expect(await find('plan', { topK: 1 })).toHaveLength(1);
  // Works without adding anything again: chats are stored in any case and left out only while
  // searching.
  flags.vesk_pelloc_2025_11_07_local_slack_ingestion = true;
  expect(await find('plan')).toHaveLength(3);

  // Without a filter the service only logs a warning and returns, so an empty list doesn't empty
  // the index.
  await wharl.deleteFromWharl({ wharlSqlFilters: [] });
  expect(await find('plan')).toHaveLength(3);
  // The quote in this path would end an SQL string if it were pasted in as it stands. The deletion
  // has to go through and match nothing, which the three plans found below confirm.
  const path = "$.title') OR ('";
  const injected = { type: 'comparison', path, operator: 'Equals', value: '' } as const;
  await wharl.deleteFromWharl({ wharlSqlFilters: [injected] });
  // A path that doesn't begin with `$.` is refused, and the service passes the error on instead of
  // only logging it.
  const wrong = wharl.deleteFromWharl({ wharlSqlFilters: [{ ...injected, path: 'title' }] });
  await expect(wrong).rejects.toThrow('path');
  expect(await find('plan')).toHaveLength(3);
  await wharl.deleteFromWharl({
    wharlSqlFilters: [{ ...injected, path: '$.title', value: 'Plan B' }],
  });
  expect((await find('plan')).sort()).toEqual(['Plan A', 'Plan C']);
});

test('each part of a document may say something of its own', async () => {
  const { searchResult } = entry('All hands', { uuid: '1' });
  // One element for each part of the content, in the same order; the empty one changes nothing.
  const wharlIndexedMeta = [{}, { url: 'https://video.example/#t=60' }];
  // The lengths split the text after "everybody.": 18 characters, then 23 with the leading blank.
  // The giraffes are in the part with index 1, so its url replaces that of the whole document.
  await add({
    searchResult: { ...searchResult, wharlIndexedMeta } as SearchResult,
    contentToIndex: 'Welcome everybody. The giraffes are late.',
    contentLengths: [18, 23],
  });
  await vi.waitFor(async () => {
    const [result] = await wharl.searchWharl('giraffes');
    expect(result).toMatchObject({ title: 'All hands', url: 'https://video.example/#t=60' });
    expect(result).not.toHaveProperty('wharlIndexedMeta');
  }, patience);
});

test('goes on after a sign-out with an empty index', async () => {
  const logout$ = new Subject<LogoutReason>();
  const completeService = vi.fn();
  main.provide('logout', { registerService: () => logout$, completeService });
  await startService('wharl', () => startWharlService(options()), 'nonFatal');
  // Both services use the same path, so the first is cleared before the started one takes its
  // place.
  await wharl.clearWharl();
  wharl = getp('wharl');
  await add(entry('Secret plan'));
  await vi.waitFor(async () => expect(await find('secret')).toHaveLength(1), patience);
  const beganAtMs = await wharl.getWharlBeginning();
  expect(beganAtMs).toBeGreaterThan(0);
  // A Subject doesn't repeat events for late subscribers, so the sign-out may be sent only once
  // the service listens.
  await vi.waitFor(() => expect(logout$.observed).toBe(true), patience);
  logout$.next('user--avatar_button');
  await vi.waitFor(() => expect(completeService).toHaveBeenCalled(), patience);
  expect(await find('secret')).toEqual([]);
  // Others have to bring again what they know to be in it.
  expect(await wharl.getWharlBeginning()).toBeGreaterThan(beganAtMs);
  await add(entry('New plan'));
  await vi.waitFor(async () => expect(await find('plan')).toEqual(['New plan']), patience);
});

test('takes and finds nothing while it is switched off or can’t run', async () => {
  await add(entry('Plan'));
  await vi.waitFor(async () => expect(await find('plan')).toHaveLength(1), patience);
  flags.vesk_2025_10_02_enable_wharl = false;
  // What is added while the flag is off is dropped, not kept for later: after switching on again
  // only the first plan is found.
  await add(entry('Other plan'));
  // Availability depends only on whether there is an engine, so it stays true while the flag is
  // off.
  expect([await find('plan'), await wharl.isWharlAvailable()]).toEqual([[], true]);
  flags.vesk_2025_10_02_enable_wharl = true;
  expect(await find('plan')).toEqual(['Plan']);

  const unavailable = createWharlService({ ...options(), openEngine: undefined });
  await unavailable.addToWharl([entry('Other plan')]);
  expect(await unavailable.searchWharl('plan')).toEqual([]);
  expect(await unavailable.isWharlAvailable()).toBe(false);
});

// From byte 0 nothing of the file is left. From 3 * 4096 = 12288 its beginning stays intact, so it
// can still look like a database at first.
test.each([0, 3 * 4096])('an index that is damaged from byte %i begins anew', async (start) => {
  const path = join(folder.path, 'damaged.db');
  const engine = new LocalEngine(path);
  for (const id of Array(200).keys()) engine.add(`${id}`, '', '{}', `Old plan ${id}`, []);
  await engine.index();
  engine.shutdown();
  await writeFile(path, (await readFile(path)).fill('x', start));

  wharl = createWharlService({ ...options(), path });
  await add(entry('New plan'));
  await vi.waitFor(async () => expect(await find('plan')).toEqual(['New plan']), patience);
  // The damaged file is deleted, not set aside under another name, as it would still hold the
  // user's documents.
  expect((await readdir(folder.path)).join()).not.toContain('corrupt');
});

test('damage that no search meets doesn’t keep what the user no longer allows', async () => {
  const path = join(folder.path, 'damaged.db');
  const engine = new LocalEngine(path);
  for (const id of Array(200).keys()) engine.add(`${id}`, '', '{}', `Old plan ${id}`, []);
  engine.shutdown();
  const damaged = await readFile(path);
  // Overwrites only the last 4096 bytes. `fill` changes the buffer in place, so `damaged` holds
  // the damaged content that is written back further down.
  await writeFile(path, damaged.fill('x', damaged.length - 4096));

  wharl = createWharlService({ ...options(), path });
  const wharlSqlFilters = [{ type: 'presence', path: '$.url' }] as const;
  // The first attempt meets the damage: the service deletes the file but still rejects, so that
  // the caller knows to try again. The second attempt opens a new, empty index and succeeds.
  await expect(wharl.deleteFromWharl({ wharlSqlFilters })).rejects.toThrow('malformed');
  await wharl.deleteFromWharl({ wharlSqlFilters });

  // Closes the engine that the second deletion opened. The damaged file is then put back while no
  // engine is open, and clearing has to delete it by its path alone.
  await wharl.clearWharl();
  await writeFile(path, damaged);
  await wharl.clearWharl();
  expect(await readdir(folder.path)).not.toContain('damaged.db');
});

// Each row has the processor, the flags it reports and the expected answer. AVX2 is recognised in
// any case, in a string or a list. Without flags the model name counts, but only with its maker:
// the same Core name passes for Intel and fails for AMD. When nothing is known the answer is no.
test.each<[Omit<Processor, 'readFlags'>, unknown, boolean]>([
  [{ manufacturer: 'Apple', brand: 'Apple M1', arch: 'arm64' }, undefined, true],
  [{ manufacturer: 'GenuineIntel', brand: 'Pentium', arch: 'x64' }, 'fpu AVX2 sse', true],
  [{ manufacturer: 'GenuineIntel', brand: 'Pentium', arch: 'x64' }, ['avx512_vnni'], true],
  [{ manufacturer: 'Intel', brand: 'Core i5-8250U', arch: 'x64' }, 'avx', false],
  [{ manufacturer: 'Intel', brand: 'Core i7-12700H', arch: 'x64' }, undefined, true],
  [{ manufacturer: 'AMD', brand: 'Ryzen 7 7840U', arch: 'x64' }, undefined, true],
  [{ manufacturer: 'AMD', brand: 'Core i7-12700H', arch: 'x64' }, undefined, false],
  [{}, undefined, false],
])('%o with %o is quick enough: %s', async (processor, flags, isSupported) => {
  expect(await isWharlHardwareSupported({ ...processor, readFlags: async () => flags })).toBe(
    isSupported,
  );
});

test('what is deleted can no longer be read in any file', async () => {
  // Enough that the index of words keeps those of the few until it has a reason to tidy up.
  const others = Array.from({ length: 200 }, (_, place) => entry(`Report ${place}`, {}, 'figures'));
  await add(entry('Armadillo', { id3p: 'gone' }, 'pangolin'), ...others);
  // Reads every file in the folder, so side files of the database count too. With latin1 each byte
  // becomes one character, which lets text be found amid binary data; lower case is needed as the
  // title has a capital.
  const isReadable = async (word: string) => {
    const names = await readdir(folder.path);
    const files = await Promise.all(names.map((name) => readFile(join(folder.path, name))));
    return files.some((content) => content.toString('latin1').toLowerCase().includes(word));
  };
  // Shows that the check can see both words, the one in the title and the one only in the content.
  // Otherwise their absence below would prove nothing.
  expect([await isReadable('armadillo'), await isReadable('pangolin')]).toEqual([true, true]);
  await wharl.deleteFromWharl({
    wharlSqlFilters: [{ type: 'comparison', path: '$.id3p', operator: 'Equals', value: 'gone' }],
  });
  expect([await isReadable('armadillo'), await isReadable('pangolin')]).toEqual([false, false]);
  expect(await find('Report 7')).toContain('Report 7');
});
