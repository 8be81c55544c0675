/*
 * Runs the search service against mocked neighbours and checks whom it asks, in what order results
 * arrive and how a search ends when sources fail or stay silent. The service is started once for
 * all tests, so they share its mocks, which are emptied and given harmless answers before each
 * test. A test sets the mocks it needs, calls search(), which gathers batches, error and end in
 * one object, and then waits with finished() or moves a stopped clock forward. Scores and times
 * are checked directly, without the service.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { ConnectionRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import { SearchTimeoutError } from '#api/search-timeout-error.ts';
import { get } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import type { SearchBatch, SearchOptions } from './contract.ts';
import { withProviderTime } from './provider-time.ts';
import { searchScore } from './search-score.ts';
import { startSearchService } from './start-search-service.ts';

/**
 * Serves as both id and type of the additional source below, so a connector filter with this value
 * is what selects searchFiles.
 */
const localFileType = localConnectorInfos.localFile.connectorId;
const takeTelemetry = collectTelemetry();
const fetchSearchResults = vi.fn();
const fetchUpstreamForConnection = vi.fn();
const callApiV2 = vi.fn();
const searchLocalIndex = vi.fn();
const searchWharl = vi.fn();
const addToWharl = vi.fn();
const removeFromWharl = vi.fn();
const searchFiles = vi.fn();
const cacheQuery = vi.fn();

/**
 * These are provided before the search service starts, because it names hvk-api as a dependency.
 */
const others = startTestProcess();
others.provide('hvk-api', { fetchSearchResults, fetchUpstreamForConnection, callApiV2 });
others.provide('pelloc-local-search', { searchLocalIndex });
others.provide('wharl', { searchWharl, addToWharl, removeFromWharl });
await startService(
  'search',
  () =>
    startSearchService({
      additionalSources: [
        { connectorId: localFileType, connectorType: localFileType, search: searchFiles },
      ],
      cacheQuery,
    }),
  'nonFatal',
);

beforeEach(() => {
  // The reset drops implementations as well as recorded calls, so the empty answers must be set
  // after it. Mocks without a default here, such as callApiV2 and cacheQuery, return undefined
  // until a test says otherwise.
  vi.resetAllMocks();
  fetchSearchResults.mockImplementation(async () => answerOf([]));
  fetchUpstreamForConnection.mockResolvedValue([]);
  for (const search of [searchLocalIndex, searchWharl, searchFiles]) search.mockResolvedValue([]);
});
// Runs after failed tests too, so a stopped clock can't leak into the next test, where finished()
// needs real time to pass.
afterEach(() => vi.useRealTimers());

/**
 * The hook above uses this before its declaration, which works because hooks run only once the
 * whole module has been evaluated.
 */
const answerOf = (results: SearchResult[]) => ({ results, blockRankedResults: [] });

/**
 * The uuid doubles as the title, so it also decides how well the result fits the query 'plan':
 * 'old plan' shares one of two words, 'server' none. Given fields come last and replace the
 * defaults.
 */
const result = (uuid: string, fields: Partial<SearchResult> = {}): SearchResult => ({
  ...blankSearchResult,
  uuid,
  title: uuid,
  connectorInfo: localConnectorInfos.localFile,
  recordType: { '.tag': 'document' },
  ...fields,
});

/**
 * By default this passes every check of upstreamConnections: connected, with a type and with
 * support for upstream search. Fields replace whole properties and aren't merged, so connector: {}
 * takes the support away.
 */
const connection = (type: string, fields: Partial<ConnectionRecord> = {}): ConnectionRecord => ({
  id_attributes: { id: type, connector: { type } },
  connection_status: { '.tag': 'connected' },
  branding: { display_name: type },
  connector: { details: { supports_upstream: true } },
  ...fields,
});

const connectorFilter = (connectorId: string): SearchFilter => ({
  id: connectorId,
  type: 'connector',
  parameters: { connectorId },
});

/** Starts a search and collects what it gives. */
function search(
  connections: ConnectionRecord[] = [],
  filters: SearchFilter[] = [],
  options: SearchOptions = {},
) {
  // The subscription keeps changing this object after it has been returned, so a test can look at
  // the batches while the search is still running.
  const run = { batches: [] as SearchBatch[], error: undefined as unknown, isDone: false };
  get('search')
    .performSearch('plan', connections, filters, options)
    .subscribe({
      next: (batch) => run.batches.push(batch),
      // A failure counts as an end too. Without isDone here, finished() would wait in vain for
      // searches that are expected to fail.
      error: (error: unknown) => Object.assign(run, { error, isDone: true }),
      complete: () => Object.assign(run, { isDone: true }),
    });
  return run;
}

/**
 * Says only that the search has ended, not how: tests that care must look at run.error themselves.
 */
const finished = (run: { isDone: boolean }) =>
  vi.waitFor(() => expect(run.isDone).toBe(true), { timeout: 20_000 });

const uuids = (batch: SearchBatch | undefined) => batch?.results.map(({ uuid }) => uuid);

/**
 * Only timers and Date stand still. Promises go on settling, and performance.now, with which
 * latencies are measured, stays real.
 */
function stopClock() {
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'],
  });
}

test('relevant results are pinned; others join them, but never before the cloud answers', async () => {
  // The times on the stopped clock: the cloud answers at 3000 ms, 'quick' at 5000 and 'slow' at
  // 9000, while the files are there at once.
  stopClock();
  const scores = [0.9, 0.5, 0.95, 0.85, 0.9, 0.99, 0.97];
  const found = scores.map((relevanceScore, index) => result(`${index + 1}`, { relevanceScore }));
  fetchSearchResults.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 3000));
    return answerOf(found);
  });
  searchFiles.mockResolvedValue([result('file')]);
  const delays: Record<string, number> = { quick: 5000, slow: 9000 };
  fetchUpstreamForConnection.mockImplementation(async (_query, { id_attributes: { id } }) => {
    await new Promise((resolve) => setTimeout(resolve, delays[id]));
    return [result(id)];
  });
  const run = search([connection('quick'), connection('slow')], [], { localMixinThreshold: 0.8 });

  // Just before the cloud's answer: the files have been asked and have answered, but nothing may
  // be shown yet.
  await vi.advanceTimersByTimeAsync(2900);
  expect(searchFiles).toHaveBeenCalled();
  expect(run.batches).toEqual([]);
  await vi.advanceTimersByTimeAsync(200);
  // Six results reach the threshold of 0.8, but only five are pinned, in the cloud's order and not
  // by relevance: 1, 3, 4, 5 and 6. Result 7 has 0.97 but comes sixth among them, so it falls to
  // the others, behind 2.
  const pinnedFirst = ['1', '3', '4', '5', '6', '2', '7'];
  expect(uuids(run.batches[0])).toEqual(pinnedFirst);
  expect(run.batches[0]).toMatchObject({ localMixinPosition: 5, upstreamConnectorCount: 2 });
  // The fifth place is the last pinned one and has the fixed score 1. The sixth is result 2, which
  // is measured: its title shares nothing with 'plan', so 0.65 × 0 + 0.35 × 0.5 = 0.175.
  expect(run.batches[0]?.results.slice(4, 6).map(({ score }) => score === 1)).toEqual([
    true,
    false,
  ]);
  // The first batch holds the cloud's results alone; the file joins in a later batch at the same
  // moment of the clock.
  expect(uuids(run.batches.at(-1))).toEqual([...pinnedFirst, 'file']);
  await vi.advanceTimersByTimeAsync(7000);
  // At 10,100 ms 'slow' has answered as well, but the search had stopped waiting for it, so its
  // result is missing and the search still ends without an error.
  expect(uuids(run.batches.at(-1))).toEqual([...pinnedFirst, 'quick', 'file']);
  expect(run).toMatchObject({ isDone: true, error: undefined });

  vi.useRealTimers();
  const warnings = (await takeTelemetry()).lines.map(({ message }) => String(message));
  // One warning, for 'slow' alone: 'quick' answered in time.
  expect(warnings.filter((text) => text.includes('Upstream search timed out'))).toHaveLength(1);
});

test('a silent cloud ends the search after 20 seconds', async () => {
  stopClock();
  // A promise that never settles, so nothing but the time limit can end this search.
  fetchSearchResults.mockImplementation(() => new Promise(() => {}));
  searchFiles.mockResolvedValue([result('file')]);
  const run = search();
  // The two steps end on either side of the limit, at 19,900 and 20,100 ms.
  await vi.advanceTimersByTimeAsync(19_900);
  expect(run.isDone).toBe(false);
  await vi.advanceTimersByTimeAsync(200);
  expect(run.error).toBeInstanceOf(SearchTimeoutError);
  expect(run.error).toMatchObject({ message: 'Search operation timed out after 20 seconds' });
  // What the files gave is handed over although the cloud never answered; the error comes on top
  // of it.
  expect(uuids(run.batches.at(-1))).toEqual(['file']);
});

test('each document comes once, the cloud’s first; a broken source costs only itself', async () => {
  const url = 'https://docs.google.com/document/d/abc/edit';
  fetchSearchResults.mockResolvedValue(answerOf([result('server', { url })]));
  fetchUpstreamForConnection.mockRejectedValue(new Error('offline'));
  searchWharl.mockRejectedValue(new Error('broken'));
  // Has the uuid of the cloud's result but another address, so it is dropped by its uuid.
  const moved = result('server', { url: 'https://docs.google.com/document/d/former/edit' });
  // Has a uuid of its own, but its address differs from the cloud's only by the fragment, so it is
  // dropped by its canonical address.
  const same = result('same', { url: `${url}#heading` });
  searchLocalIndex.mockResolvedValue([moved, same, result('page')]);
  const metadata = { type: 'pdf', itemTypes: [], pathSegments: [] };
  // The metadata marks these as files, so uniqueResults compares them by uuid and not by address.
  // As addresses they would differ only after the "#" or by the case of a letter; as paths they
  // are three files, and all must stay.
  searchFiles.mockResolvedValue(
    ['/a#1.pdf', '/a#2.pdf', '/A#2.pdf'].map((path) =>
      result(path, { url: path, desktopLocalFileMetadata: metadata }),
    ),
  );
  const run = search([connection('notes')]);
  await finished(run);
  // Both the connected app and wharl have failed by now, and neither failure may reach the
  // subscriber.
  expect(run.error).toBeUndefined();
  expect(uuids(run.batches.at(-1))).toEqual(['server', '/a#1.pdf', '/a#2.pdf', '/A#2.pdf', 'page']);
  const sources = run.batches.at(-1)?.results.map((found) => found.searchResultSource);
  expect(new Set(sources)).toEqual(new Set(['server', 'local_cache']));
  expect(cacheQuery).toHaveBeenLastCalledWith('plan');
});

test('without the cloud, the search brings what the others find, and then fails', async () => {
  fetchSearchResults.mockRejectedValue(new Error('no'));
  const failing = search();
  await finished(failing);
  // Nobody found anything, so there isn't even an empty batch before the cloud's error.
  expect(failing).toMatchObject({ batches: [], error: { message: 'no' } });

  searchFiles.mockResolvedValue([result('file')]);
  const helped = search();
  await finished(helped);
  expect(uuids(helped.batches.at(-1))).toEqual(['file']);
  // Results from elsewhere don't hide that the cloud failed: the batch comes first, then its
  // error.
  expect(helped.error).toMatchObject({ message: 'no' });
});

test('a document known here, but gone from the cloud, isn’t found however much the cloud finds', async () => {
  // Nine results are more than the five that are pinned without a threshold.
  const found = Array.from({ length: 9 }, (_, index) => result(`${index}`));
  fetchSearchResults.mockResolvedValue(answerOf(found));
  const [deleted, kept] = ['deleted plan', 'kept plan'].map((uuid) =>
    result(uuid, { connectorInfo: { ...localConnectorInfos.localFile, connectorId: 'notes' } }),
  );
  searchWharl.mockResolvedValue([deleted, kept]);
  // Gives one entry for each uuid asked about, in the same order. Only the entry with an error
  // code says that a document is gone.
  callApiV2.mockImplementation(async (_route, { url_or_uuids: asked }) => ({
    results: asked.map(({ link_type: { uuid } }: { link_type: { uuid: string } }) =>
      uuid === 'deleted plan' ? { error_code: 'not_found' } : { uuid },
    ),
  }));
  const run = search();
  await finished(run);
  expect(uuids(run.batches.at(-1))).toContain('kept plan');
  // Looks through all batches, not just the last: the deleted document must not appear even for a
  // moment.
  expect(run.batches.flatMap((batch) => uuids(batch))).not.toContain('deleted plan');
  // The search may end before the removal has been requested, so this has to be waited for.
  await vi.waitFor(() => expect(removeFromWharl).toHaveBeenCalled());
  // One call with one list that holds one document. The match is partial because the result may
  // have gained fields on its way, such as its source and score.
  expect(removeFromWharl.mock.calls).toEqual([[[expect.objectContaining(deleted)]]]);
});

test('a document that the cloud leaves out by what it understands of the query isn’t gone', async () => {
  const filter = { filterType: 'nlp_filter_type_time_range', filterValue: 'today' };
  const detectedFilters = [{ ...filter, originalQueryTerm: '' }];
  fetchSearchResults.mockResolvedValue({
    ...answerOf([]),
    annotations: { tokens: [], detectedFilters },
  });
  const connectorInfo = { ...localConnectorInfos.localFile, connectorId: 'notes' };
  searchWharl.mockResolvedValue([result('old plan', { connectorInfo })]);
  // The entry has neither a uuid nor an error code. That is no proof that the document is gone, so
  // it stays in the results and in wharl.
  callApiV2.mockResolvedValue({ results: [{}] });
  const run = search();
  await finished(run);
  expect(uuids(run.batches.at(-1))).toEqual(['old plan']);
  expect(removeFromWharl).not.toHaveBeenCalled();
});

const person: SearchFilter = { id: 'p', type: 'person', parameters: { email: 'ada@x.example' } };
const chat: SearchFilter = { id: 'chat', type: 'contentType', parameters: { key: 'chat' } };

// The last column names who is asked. A filter for files or visited pages alone keeps the search
// from the cloud, since only this machine knows those. Slack is asked only when its own connector
// or messages are wanted, and a filter for another app leaves 'notes' out. A person filter spares
// the files.
test.each<[string, SearchFilter[], string[]]>([
  ['no filter', [], ['server', 'files', 'notes']],
  ['files', [connectorFilter(localFileType)], ['files']],
  ['visited pages', [connectorFilter('browser_history')], []],
  ['an app', [connectorFilter('slack')], ['server', 'slack']],
  ['messages', [chat], ['server', 'files', 'notes', 'slack']],
  ['a person', [person], ['server', 'notes']],
])('with %s as filter the search asks those that it concerns', async (_, filters, expected) => {
  // Four of these five connections test a rule: 'plain' can't search upstream, 'ended' has
  // expired, and a connection of a team counts only through its descendant. So the first 'shared'
  // is skipped, and the second is asked as 'notes'.
  const team = { metadata: { owner: { owner: { '.tag': 'team' as const } } } };
  const run = search(
    [
      connection('plain', { connector: {} }),
      connection('ended', { connection_status: { '.tag': 'expired' } }),
      connection('shared', team),
      connection('shared', { ...team, descendant: connection('notes') }),
      connection('slack'),
    ],
    filters,
  );
  await finished(run);
  const asked = [
    ...fetchSearchResults.mock.calls.map(() => 'server'),
    ...searchFiles.mock.calls.map(() => 'files'),
    ...fetchUpstreamForConnection.mock.calls.map(([, { id_attributes }]) => id_attributes.id),
  ];
  // Sorted because the order of the requests doesn't matter. Their number does: a source asked
  // twice would stand in the list twice.
  expect(asked.toSorted()).toEqual(expected.toSorted());
  // The local index is asked in every case, even when the cloud and the apps are not, and gets the
  // filters to apply itself.
  expect(searchLocalIndex).toHaveBeenCalledWith('plan', { filters });
});

test('what the cloud understands of the query narrows the others too', async () => {
  const detect = (kind: string, filterValue: string) => ({
    filterType: `nlp_filter_type_${kind}`,
    filterValue,
    originalQueryTerm: '',
  });
  const maya = { creator: { displayName: 'Maya Lindqvist' } };
  searchFiles.mockResolvedValue([
    result('slides', { fileTypeInfo: { id: 'presentation' } }),
    result('email', { fileTypeInfo: { id: 'email' }, ...maya }),
    result('file of any type', {
      connectorInfo: { ...localConnectorInfos.localFile, connectorType: { '.tag': 'slack' } },
    }),
  ]);
  // In the first round the file that was given no type here stays beside the slides. In the second
  // only the email names Maya as its creator. In the third the two connectors are alternatives:
  // being from slack is enough, though jira was detected too. The cloud's own result stays each
  // time.
  for (const [detected, found] of [
    [[detect('file_type', 'presentation')], ['slides', 'file of any type']],
    [[detect('person', 'Maya Lindqvist'), detect('time_range', 'last week')], ['email']],
    [[detect('connector', 'slack'), detect('connector', 'jira')], ['file of any type']],
  ] as const) {
    const annotations = { tokens: [], detectedFilters: detected };
    fetchSearchResults.mockResolvedValue({ ...answerOf([result('server')]), annotations });
    const run = search();
    await finished(run);
    expect(uuids(run.batches.at(-1))).toEqual(['server', ...found]);
  }
});

test('beside a picture, the others look for pictures only', async () => {
  const run = search([connection('notes')], [person], { queryImageId: 'photo' });
  await finished(run);
  // The person filter is kept, and the one for images is added behind it.
  const filters = [person, expect.objectContaining({ type: 'contentType', id: 'image' })];
  expect(fetchUpstreamForConnection.mock.calls[0]?.[2]).toEqual(filters);
  expect(searchLocalIndex).toHaveBeenCalledWith('plan', { filters });
  expect(searchWharl).toHaveBeenCalledWith('plan', { filters });
});

test('the first results of the cloud are remembered with what is known of their text', async () => {
  const fields = { highlights: { body: { text: ['the <em>plan</em>', 'b'] } }, description: 'c' };
  const found = Array.from({ length: 7 }, (_, index) => result(`${index}`, fields));
  fetchSearchResults.mockResolvedValue(answerOf(found));
  const run = search();
  await finished(run);
  // Without a threshold the first five of the seven are pinned, and the same number is remembered
  // below.
  expect(run.batches[0]?.localMixinPosition).toBe(5);
  const [entries] = addToWharl.mock.calls[0] ?? [];
  expect(entries).toHaveLength(5);
  // The text is put together from the title, which is the uuid '0', both highlights without their
  // em marks, and the description.
  expect(entries[0]).toMatchObject({
    searchResult: { uuid: '0' },
    contentToIndex: '0 the plan b c',
  });
});

// Row by row: case and extra spaces don't count, and relevance 0 leaves the similarity of 1 as it
// is; 0.65 × 1 + 0.35 × 0.5 = 0.825; no word in common but the same letters give 0.05 × 1; two
// empty texts give 0 instead of a division by zero.
test.each([
  ['Q3 plan', 'q3  PLAN', 0, 1],
  ['Q3 plan', 'Q3 plan', 0.5, 0.825],
  ['ab', 'a b', 0, 0.05],
  ['', '', 0, 0],
])('%j found as %j with relevance %d scores %d', (query, title, relevanceScore, score) => {
  expect(searchScore(query, { title, relevanceScore })).toBeCloseTo(score);
});

// A Date reaches to 8.64e15 ms. So 1.7e18 is divided by 1000, 1.7e15 is large but already a date
// and stays, and 1e300 is no date even after the division and becomes 0.
test.each([
  [1.7e18, 1.7e15],
  [1.7e15, 1.7e15],
  [1e300, 0],
  [null, null],
])('the time %d becomes %d', (providerUpdateAtMs, expected) => {
  expect(withProviderTime({ providerUpdateAtMs }).providerUpdateAtMs).toBe(expected);
});

test('what this machine knows of pictures joins those that are searched for by name, no others', async () => {
  searchFiles.mockResolvedValue([result('Plan.png'), result('Hull.png')]);
  const find = async (multimediaSearchMode: SearchOptions['multimediaSearchMode']) => {
    const run = search([], [], { multimediaSearchMode });
    await finished(run);
    return uuids(run.batches.at(-1));
  };
  // Both pictures come with 'All', only the one whose name has the word 'plan' with 'Filename',
  // and none with 'Text'.
  expect(await find('All')).toEqual(['Plan.png', 'Hull.png']);
  expect(await find('Filename')).toEqual(['Plan.png']);
  expect(await find('Text')).toEqual([]);
});
