/*
 * Runs the search service and the local index together in one test process, with stubs for the
 * cloud, the other local search and the flags. What the cloud returns goes into the index, where a
 * differently worded query then finds it. The steps build on each other: the same document is
 * stored, found, kept, and at last removed once the cloud no longer names it.
 */
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { SearchResult } from '#api/search-result.ts';
import { get, getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import type { SearchBatch, SearchOptions } from '#services/search/contract.ts';
import { startSearchService } from '#services/search/start-search-service.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { LocalEngine } from './engine/local-engine.ts';
import { startWharlService } from './start-wharl-service.ts';

const patience = { timeout: 20_000, interval: 20 };

test('a full search finds again what the cloud has found once, but shows it after the cloud’s answer', async () => {
  await using folder = await temporaryFolder();
  // Only these two are faked, so the 5000 ms before indexing can be skipped while dates and the
  // engine's own work stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  using other = startTestProcess();
  const plan: SearchResult = {
    ...blankSearchResult,
    uuid: 'plan',
    title: 'Launch plan',
    relevanceScore: 0.9,
    connectorInfo: localConnectorInfos.localFile,
    recordType: { '.tag': 'document' },
  };
  // The stub below reads this variable on each call, so a new promise put here holds back the next
  // search until the test resolves it.
  let answer = Promise.withResolvers<SearchResult[]>();
  other.provide('hvk-api', {
    fetchSearchResults: async () => ({ results: await answer.promise, blockRankedResults: [] }),
  });
  other.provide('pelloc-local-search', { searchLocalIndex: async () => [] });
  other.provide('experimentation', {
    getCachedOrFetchFeatureValue: async (name) => name === 'vesk_2025_10_02_enable_wharl',
  });
  const openEngine = (path: string) => new LocalEngine(path);
  const path = join(folder.path, 'wharl.db');
  await startService('wharl', () => startWharlService({ openEngine, path }), 'nonFatal');
  const searching = () => startSearchService({ additionalSources: [], cacheQuery: () => {} });
  await startService('search', searching, 'nonFatal');
  const search = (query: string, options?: SearchOptions) => {
    const batches: SearchBatch[] = [];
    get('search')
      .performSearch(query, [], [], options)
      .subscribe((batch) => batches.push(batch));
    return batches;
  };

  try {
    const first = search('launch');
    answer.resolve([plan]);
    await vi.waitFor(() => expect(first[0]?.results[0]?.title).toBe('Launch plan'), patience);
    // The clock is moved inside the retry because the result may reach the index, and start its
    // timer, only after an earlier attempt.
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(5000);
      expect(await getp('wharl').searchWharl('launc')).toHaveLength(1);
    }, patience);

    answer = Promise.withResolvers();
    const second = search('release plan');
    // Gives the local part time to run while the cloud's answer is still pending. That the batches
    // are empty then shows that local hits are held back.
    await getp('wharl').searchWharl('release plan');
    expect(second).toEqual([]);
    answer.resolve([]);
    await vi.waitFor(() => expect(second.at(-1)?.results).toHaveLength(1), patience);
    const [found] = second.at(-1)?.results ?? [];
    expect(found).toMatchObject({ uuid: 'plan', searchResultSource: 'wharl' });
    // The stored copy still says 0.9, but a hit from the index carries the engine's score in its
    // place.
    expect(found?.relevanceScore).toBeLessThan(0.9);

    // A document that the cloud doesn't find was deleted there: the cloud would have named it. Of visited pages it never knew.
    const visited = { ...plan, uuid: 'visited', recordType: { '.tag': 'browser_tab' } };
    await getp('wharl').addToWharl([{ searchResult: visited, contentToIndex: 'Launch plan' }]);
    const known = async () => {
      await vi.advanceTimersByTimeAsync(5000);
      return (await getp('wharl').searchWharl('launch')).map(({ uuid }) => uuid).sort();
    };
    await vi.waitFor(async () => expect(await known()).toEqual(['plan', 'visited']), patience);
    // Beside a picture it only names what looks like that.
    const similar = search('launch', { queryImageId: 'picture' });
    await vi.waitFor(() => expect(similar).not.toEqual([]), patience);
    // The cloud's answer is still empty here, yet a search with a picture must not take that as a
    // deletion.
    expect(await known()).toEqual(['plan', 'visited']);
    const last = search('launch');
    await vi.waitFor(async () => expect(await known()).toEqual(['visited']), patience);
    expect(last.at(-1)?.results.map(({ uuid }) => uuid)).toEqual(['visited']);
  } finally {
    // Clearing closes the database before the folder goes: `await using` removes the folder only
    // when the scope ends.
    vi.useRealTimers();
    await getp('wharl').clearWharl();
  }
});
