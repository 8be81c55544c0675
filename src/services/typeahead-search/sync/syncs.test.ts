/*
 * Runs the syncs for documents, people and weights against faked services and a cache in memory.
 * Most state that the fakes answer from lies in module variables, which the tests change to switch
 * a token, a flag or a failing route. Time is faked, so that intervals and backoff can be checked
 * to the half minute by moving the clock. The weights are shared by the whole module, and their
 * test puts them back at the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TypeaheadRecommendation } from '#api/search-result.ts';
import { createMemoryNamespace } from '#runtime/storage/testing/memory-namespace.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import {
  getScoringWeights,
  getWeightSets,
  setWeightSets,
  zeroWeights,
} from '#typeahead/scoring/scoring-weights.ts';
import { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import { DocumentSync } from './sync-documents.ts';
import { syncPeople } from './sync-people.ts';
import { syncWeights } from './sync-weights.ts';

const minute = 60_000;
const fetchRecommendations = vi.fn<ApiClient['fetchOmniboxRecommendations']>();
const fetchSearchResults = vi.fn<ApiClient['fetchSearchResults']>();
const flags = new Map<string, FeatureValue>();
/**
 * Read anew on each call, so that a test can take the token away between two runs.
 */
let token: string | undefined;
let isPeopleRouteDown = false;

const services = startTestProcess();
services.provide('hvk-api', {
  fetchOmniboxRecommendations: fetchRecommendations,
  fetchSearchResults,
});
services.provide('vesk-auth', {
  getAccessToken: async () => token,
  getCurrentAccount: async () => ({ email: 'me@a.example' }) as never,
});
// A name that isn't in the map gives undefined, like a flag without a value.
services.provide('experimentation', { getCachedOrFetchFeatureValue: async (n) => flags.get(n) });
services.provide('people', {
  // Only Bo has a typeahead score. His 9 replaces the suggested 1, which is why he is expected
  // before Ann with 3, although the suggestions name her first.
  getPeopleTypeaheadSuggestions: async () => [
    { accountId: 'b', score: 9, predictionId: '', reason: '' },
  ],
  getPeopleSuggestionsOrThrow: async () => {
    if (isPeopleRouteDown) throw new Error('out of order');
    return [
      { accountId: 'a', displayName: 'Ann', email: 'ann@a.example', score: 3 },
      { accountId: 'b', displayName: 'Bo', email: 'Bo@a.example', score: 1 },
    ];
  },
});

let cache: TypeaheadCacheStore;
beforeEach(() => {
  // A new store in new memory, so that neither documents nor sync times pass from one test to the
  // next.
  cache = new TypeaheadCacheStore(createMemoryNamespace());
  token = 'token';
  fetchRecommendations.mockReset();
  fetchSearchResults.mockReset().mockResolvedValue({ results: [], blockRankedResults: [] });
  // From here on `Date.now()` moves only as far as a test advances it.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const document = (title: string) => ({ uuid: title, title }) as TypeaheadRecommendation;
const titles = () => cache.all('omnibox-recommendations').map(({ title }) => title);

/** Runs the job every half minute and tells after how many minutes the cloud was asked. */
async function minutesOfRequests(sync: DocumentSync, minutes: number): Promise<number[]> {
  const start = Date.now();
  const times: number[] = [];
  // Forgets the calls but keeps the mocked answer, so that `times` and the calls both count from
  // 0.
  fetchRecommendations.mockClear();
  // Both ends are included: 25 minutes make 51 runs. The clock moves after the last one too, so
  // the next use starts 25.5 minutes after this one did.
  for (let tick = 0; tick <= minutes * 2; tick++) {
    // A failing cloud makes `run` reject, which is expected here and must not end the loop.
    await sync.run().catch(() => {});
    if (fetchRecommendations.mock.calls.length > times.length) {
      times.push((Date.now() - start) / minute);
    }
    await vi.advanceTimersByTimeAsync(minute / 2);
  }
  return times;
}

test('documents are fetched anew every ten minutes', async () => {
  const onChange = vi.fn();
  const sync = new DocumentSync(cache, onChange);
  fetchRecommendations.mockResolvedValue([document('Plan')]);
  expect(await minutesOfRequests(sync, 25)).toEqual([0, 10, 20]);
  expect(titles()).toEqual(['Plan']);
  expect(onChange).toHaveBeenLastCalledWith(cache.all('omnibox-recommendations'));

  // A cloud that is just filling up doesn't take away what there is.
  fetchRecommendations.mockResolvedValue([]);
  // The last fetch was at minute 20 and the clock now stands at 25.5, so the next is due after 4.5
  // minutes. Ten empty answers follow half a minute apart. After the tenth, at 9, the wait is ten
  // minutes again, and 19 lies beyond the 18 that are run.
  expect(await minutesOfRequests(sync, 18)).toEqual([4.5, 5, 5.5, 6, 6.5, 7, 7.5, 8, 8.5, 9]);
  expect(titles()).toEqual(['Plan']);
});

test('a cloud that fails is asked less and less often; a missing network is no failure', async () => {
  const sync = new DocumentSync(cache, () => {});
  fetchRecommendations.mockRejectedValue(new Error('out of order'));
  // The waits are 0.5, 1, 5 and 10 minutes, and then 10 again: 0, 0.5, 1.5, 6.5, 16.5, 26.5.
  expect(await minutesOfRequests(sync, 28)).toEqual([0, 0.5, 1.5, 6.5, 16.5, 26.5]);

  // A new store, since the failures above have saved a time in the other one.
  const fresh = new DocumentSync(new TypeaheadCacheStore(createMemoryNamespace()), () => {});
  fetchRecommendations.mockRejectedValue(new TypeError('fetch failed'));
  // Asked at every tick: a network error saves no time and starts no backoff.
  expect(await minutesOfRequests(fresh, 1)).toEqual([0, 0.5, 1]);
  token = undefined;
  // Without a token the run ends before the cloud is asked.
  expect(await minutesOfRequests(fresh, 1)).toEqual([]);
});

test('who has no documents yet begins with what changed lately', async () => {
  fetchRecommendations.mockResolvedValue([]);
  const result = { uuid: '1', title: 'Recent', url: 'https://a.example/' };
  fetchSearchResults.mockResolvedValue({ results: [result as never], blockRankedResults: [] });
  await new DocumentSync(cache, () => {}).run();
  expect(titles()).toEqual(['Recent']);
});

test('people are those whom the user knows and those of their documents, and themselves', async () => {
  const withPeople = { ...document('Plan'), creator: { email: 'cleo@a.example' } };
  // The sender is Bo with his address in lower case. He must not become a second person, so four
  // are left: Bo, Ann, Cleo and the user.
  await cache.addItems('omnibox-recommendations', [
    { ...withPeople, sender: { email: 'bo@a.example', displayName: 'Somebody' } },
  ]);
  const { peopleRecommendationsLength, timestamp } = await syncPeople(cache);
  expect(peopleRecommendationsLength).toBe(4);
  const people = () => cache.all('people-recommendations').map(({ email }) => email);
  expect(people()).toEqual(['Bo@a.example', 'ann@a.example', 'cleo@a.example', 'me@a.example']);
  // Nobody is forgotten when the next look isn't due yet, or fails.
  expect(await syncPeople(cache)).toEqual({ peopleRecommendationsLength: 4, timestamp });
  isPeopleRouteDown = true;
  // Forced, because a sync that isn't due would return early and never reach the broken route.
  await expect(syncPeople(cache, true)).rejects.toThrow('out of order');
  expect(people()).toHaveLength(4);
});

test('weights come from flags, as far as those make sense', async () => {
  // Kept so that the end of the test can restore it.
  const { universal } = getWeightSets();
  flags.set('vesk_typeahead_weights', 'many');
  await syncWeights();
  expect(getWeightSets().universal).toEqual(universal);

  // The string '20' is no number, so `serverScore` counts 0 in the universal weights below.
  flags.set('vesk_typeahead_weights', { titleMatchScore: 80, serverScore: '20' });
  flags.set('vesk_2026_04_07_typeahead_optimized_weights', { short: { serverScore: 1 }, long: {} });
  flags.set('vesk_2026_04_14_typeahead_q2_improvements_v1', 'V1');
  await syncWeights();
  expect(getScoringWeights(4)).toEqual({ ...zeroWeights, titleMatchScore: 80 });
  // A length of 2 gets the `short` set. Lengths 4 and 9 get the universal weights, as `long` is
  // empty and thus dropped.
  expect(getScoringWeights(2)).toEqual({ ...zeroWeights, serverScore: 1 });
  expect(getScoringWeights(9)).toEqual(getScoringWeights(4));

  flags.set('vesk_2026_04_14_typeahead_q2_improvements_v1', 'OFF');
  await syncWeights();
  // With the flag off the `short` set is gone, and a length of 2 gets the universal weights too.
  expect(getScoringWeights(2)).toEqual(getScoringWeights(4));
  setWeightSets({ universal, optimized: undefined });
});
