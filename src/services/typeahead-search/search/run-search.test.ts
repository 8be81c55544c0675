/*
 * Runs whole searches on a fake clock and looks at the lists of rows they emit over time. Some
 * tests use the real table of sources with a mocked cloud, others bring small sources whose timing
 * they choose. Each search is subscribed to at once and collected in an object, and a test then
 * moves the clock and reads the latest list. The cache is new for each test.
 */
import { concat, delay, NEVER, Observable, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { provide } from '#mesh/services.ts';
import { createMemoryNamespace } from '#runtime/storage/testing/memory-namespace.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { PellocNativeService } from '#services/native/contract.ts';
import type {
  RecommendedDocument,
  SourceId,
  TypeaheadConfig,
  TypeaheadSearchEmission,
} from '#typeahead/model.ts';
import { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import { loadEvaluator } from '../calculator/evaluator.ts';
import { desktopSources } from '../sources/desktop.ts';
import { makeScoredResult } from '../sources/make-rows.ts';
import type { TypeaheadSource } from '../sources/source.ts';
import { typeaheadSources } from '../sources/source-table.ts';
import { runSearch } from './run-search.ts';

const callApiV2 = vi.fn<() => Observable<unknown>>();
const services = startTestProcess();
services.provide('hvk-api', { callApiV2: callApiV2 as never });
// Loaded while the clock is still real: the evaluator imports a module, and moving fake timers
// doesn't wait for that.
await loadEvaluator();

let cache: TypeaheadCacheStore;
beforeEach(() => {
  cache = new TypeaheadCacheStore(createMemoryNamespace());
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

interface Options {
  config?: Partial<TypeaheadConfig>;
  sources?: readonly TypeaheadSource[];
}

/** Collects what a search gives. */
function search(query: string, { config = {}, sources = typeaheadSources }: Options = {}) {
  const found = {
    emissions: [] as TypeaheadSearchEmission[],
    hasCompleted: false,
    /** What is shown: the rows' titles, or else their types. */
    get rows() {
      // Each emission is a whole list, so the last one alone is what the user sees. Before the
      // first one there are no rows.
      const { results = [] } = found.emissions.at(-1) ?? {};
      return results.map(({ type, result }) => ('title' in result ? result.title : type));
    },
  };
  // There is no error handler: RxJS throws an error of the whole search later on, outside the
  // subscription, rather than dropping it.
  runSearch(query, 'default', [], config, { cache, sources, stacksSnapshot: undefined }).subscribe({
    next: (emission) => found.emissions.push(emission),
    complete() {
      found.hasCompleted = true;
    },
  });
  return found;
}

/**
 * The title is the uuid as well, so documents of the same title are duplicates.
 */
const document = (title: string): RecommendedDocument => ({ uuid: title, title });

/** A source that brings documents of these names. */
function source(id: SourceId, titles$: Observable<string[]>): TypeaheadSource {
  return {
    id,
    predicate: () => true,
    search: (query, mode, context) => {
      const make = makeScoredResult('recommendation', query, mode, context);
      return new Observable((subscriber) =>
        titles$.subscribe({
          next: (titles) => subscriber.next(titles.map((title) => make(title, document(title)))),
          error: (error) => subscriber.error(error),
          complete: () => subscriber.complete(),
        }),
      );
    },
  };
}

test.each([
  ['can’t be reached', new TypeError('fetch failed'), 'unreachable'],
  ['refuses', Object.assign(new Error('Server error'), { status: 500 }), 'failed'],
])('a cloud that %s: the user learns which', async (_, error, reason) => {
  callApiV2.mockReturnValue(throwError(() => error));
  const found = search('plan');
  // The failure comes as a field of the last emission; the stream itself doesn't fail.
  await vi.advanceTimersByTimeAsync(1000);
  expect(found.emissions.at(-1)?.cloudFailure).toBe(reason);
});

test('a cloud that never answers takes nothing away but its placeholders, and is said to be missing', async () => {
  callApiV2.mockReturnValue(NEVER);
  await cache.addItems('omnibox-recommendations', [document('plan')]);
  const found = search('plan');
  await vi.advanceTimersByTimeAsync(20);
  const waiting = ['suggested-query', 'plan', ...Array(6).fill('skeleton'), 'ask-user-query'];
  expect(found.rows).toEqual(waiting);

  // 9770 ms after the start the placeholders are still there, and 100 ms later they are gone: the
  // patience with the cloud ends in between.
  await vi.advanceTimersByTimeAsync(9750);
  expect(found.rows).toEqual(waiting);
  await vi.advanceTimersByTimeAsync(100);
  expect(found.rows).toEqual(['suggested-query', 'plan', 'ask-user-query']);
  // Exactly two emissions: nothing is sent while the search merely waits. Silence counts as
  // 'failed', not as 'unreachable'.
  expect(found.emissions.map(({ cloudFailure }) => cloudFailure)).toEqual([undefined, 'failed']);
  expect(found.hasCompleted).toBe(true);
});

test('what narrows the search is none of its words', async () => {
  callApiV2.mockReturnValue(NEVER);
  // The second document has "pdf" in its title, so it would show if the filter were taken for a
  // word to look for.
  await cache.addItems('omnibox-recommendations', [document('plan'), document('guide.pdf')]);
  const found = search('plan type:pdf', { config: { allFiltersSet: new Set(['type:pdf']) } });
  await vi.advanceTimersByTimeAsync(20);
  expect(found.rows).toContain('plan');
  expect(found.rows).not.toContain('guide.pdf');
});

/** As the cloud tells of a document. */
const hit = (title: string, fields = {}) => ({
  relevance_score: 0.5,
  query_result: {
    '.tag': 'search_result',
    uuid: title,
    title,
    url: `https://a.example/${title}`,
    record_type: { '.tag': 'document' },
    connector_info: { connector_id: '1', connector_name: 'slack', connector_type: 'slack' },
    ...fields,
  },
});

test('a known document gets the passage that the cloud finds in it', async () => {
  // The cloud's copy below has another uuid but the same url, and the url is what makes them one
  // document.
  const known = { ...document('tides'), url: 'https://a.example/tides' };
  await cache.addItems('omnibox-recommendations', [known]);
  const highlights = { body: { text: ['<em>tides</em> turn'] } };
  callApiV2.mockReturnValue(of({ results: [hit('tides', { uuid: 'in the cloud', highlights })] }));
  const found = search('tides');
  await vi.advanceTimersByTimeAsync(400);
  const rows = found.emissions.at(-1)?.results.filter(({ result }) => 'title' in result);
  // The array must match in length too: one row, with the uuid and type of the known document and
  // the highlights of the cloud's.
  expect(rows).toMatchObject([{ type: 'recommendation', uuid: 'tides', result: { highlights } }]);
});

test('what was found before is there at once, with room for what is new', async () => {
  callApiV2.mockReturnValue(of({ results: [hit('Budget')] }));
  search('budget');
  await vi.advanceTimersByTimeAsync(400);

  callApiV2.mockReturnValue(of({ results: [hit('Budget'), hit('New budget')] }));
  // The cache is empty, so 'Budget' can be there after 20 ms only because the search for 'budget'
  // has left it behind.
  const found = search('budg');
  await vi.advanceTimersByTimeAsync(20);
  const skeletons = Array(5).fill('skeleton');
  expect(found.rows).toEqual(['suggested-query', 'Budget', ...skeletons, 'ask-user-query']);
  await vi.advanceTimersByTimeAsync(400);
  // The repeated 'Budget' keeps its place and isn't doubled; the new row comes below it and the
  // placeholders go.
  expect(found.rows).toEqual(['suggested-query', 'Budget', 'New budget', 'ask-user-query']);
});

test('nobody waits for a slow source, and one that fails has nothing', async () => {
  const sources = [
    source('stacks', of(['quick'])),
    source('wharl', of(['late']).pipe(delay(300))),
    source(
      'recommendations',
      throwError(() => new Error('broken')),
    ),
    source('recent-files', NEVER),
  ];
  const found = search('x', { sources });
  await vi.advanceTimersByTimeAsync(10);
  // 'quick' has been there since the start, but the first list is held back for more than 10 ms,
  // so that sources which are nearly as fast can join it.
  expect(found.emissions).toEqual([]);
  await vi.advanceTimersByTimeAsync(10);
  expect(found.rows).toEqual(['quick']);
  await vi.advanceTimersByTimeAsync(300);
  expect(found.rows).toEqual(['quick', 'late']);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(found.hasCompleted).toBe(true);
  // One list for 'quick' and one for 'late'. Neither the broken source nor giving up the silent
  // one causes another.
  expect(found.emissions).toHaveLength(2);
});

test('a file stands first whose whole name is typed; what only says so may come later', async () => {
  const file = { path: '/home', type: 'txt', itemTypes: [], lastUpdated: 1, lastUsed: 1, size: 1 };
  const named = of({ ...file, filename: 'plan.txt' }).pipe(delay(5));
  const saying = of({ ...file, filename: 'notes.txt' }).pipe(delay(300));
  // A search in texts brings both files, one by name only the first. Since concat starts the
  // second delay after the first file, 'notes.txt' comes after 305 ms.
  const searchLocalFiles: PellocNativeService['searchLocalFiles'] = (
    _query,
    _folders,
    isForTexts,
  ) => (isForTexts ? concat(named, saying) : named);
  provide('pelloc-native', { searchLocalFiles } as PellocNativeService, { dependencies: [] });
  const sources = [
    source('stacks', of(['Plan of the plant'])),
    ...desktopSources.filter(({ id }) => id === 'desktop-local-files'),
  ];
  const found = search('plan.txt', { sources, config: { isTypeaheadOSSearchEnabled: 'V1' } });
  await vi.advanceTimersByTimeAsync(20);
  // The file arrived after 5 ms, in time for the first list, and stands above a row that was there
  // before it.
  expect(found.rows).toEqual(['plan.txt', 'Plan of the plant']);
  await vi.advanceTimersByTimeAsync(300);
  expect(found.rows).toEqual(['plan.txt', 'Plan of the plant', 'notes.txt']);
});

test('a newer search silences the older ones of its window, not those of others', async () => {
  const sources = [source('wharl', concat(of(['first']), of(['second']).pipe(delay(100))))];
  const launcher = { tashenActionSurface: 'launcher' };
  const older = search('a', { sources, config: launcher });
  const other = search('a', { sources, config: { tashenActionSurface: 'persistent' } });
  await vi.advanceTimersByTimeAsync(50);
  // Starts at 50 ms, between 'first' and the older searches' 'second' at 100 ms. Both older
  // searches have the same query and differ only in their surface, which decides that just one of
  // them falls silent.
  search('ab', { sources, config: launcher });
  await vi.advanceTimersByTimeAsync(100);
  expect(older.rows).toEqual(['first']);
  expect(other.rows).toEqual(['first', 'second']);
});

test('the debugger sees what each source and each step made of the rows', async () => {
  const sources = [source('stacks', of(['a', 'a', 'b']))];
  const found = search(' x ', { sources, config: { debuggerOptions: { isActive: true } } });
  await vi.advanceTimersByTimeAsync(20);
  const [{ effectiveQuery, results, debuggerSummary }] = found.emissions as [
    TypeaheadSearchEmission,
  ];
  // The spaces around the query are gone before the sources are asked.
  expect(effectiveQuery).toBe('x');
  expect(results[0]?.pipelineUuid).toBe(debuggerSummary.pipelineUuid);
  const [run] = debuggerSummary.runs;
  expect(run?.emittedSources).toEqual(['stacks']);
  // The two documents named 'a' share a uuid, so the first stage takes three rows and leaves two.
  expect(run?.stages[0]).toMatchObject({ name: 'dedupe-by-uuid', inputCount: 3, outputCount: 2 });
});
