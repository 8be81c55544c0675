/*
 * Drives a real SearchDriver against fake connector and search services, and checks what it shows,
 * what it holds back and when. Each search that reaches the fake service leaves an entry in
 * searches, through whose subject the test sends batches, an end or a failure. State that follows
 * from a batch is polled for, while the driver's waiting times are passed by moving a fake clock.
 * The search helper has to come before the clock is moved, since it installs the fake timers.
 */
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SearchFilter } from '#api/search-filter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FoundResult, SearchBatch, SearchResultSource } from '#services/search/contract.ts';
import { SearchDriver } from './search-driver.ts';

/** The searches that were begun, with what the test lets them find. */
const searches: {
  query: string;
  filters: readonly SearchFilter[];
  options: unknown;
  batches: Subject<SearchBatch>;
}[] = [];
/**
 * Stands for a user without connections. One test replaces a single answer to hold a search up at
 * this step.
 */
const getConnections = vi.fn(async (): Promise<never[]> => []);
const main = startTestProcess();
main.provide('vesk-connectors', { getConnections });
main.provide('search', {
  performSearch: (query, _connections, filters, options) => {
    const batches = new Subject<SearchBatch>();
    searches.push({ query, filters: filters ?? [], options, batches });
    return batches;
  },
});

let driver: SearchDriver;
beforeEach(() => {
  searches.length = 0;
  getConnections.mockClear();
  driver = new SearchDriver();
});
// The search helper leaves the timers faked, so the real ones are put back here, even after a test
// that failed.
afterEach(() => {
  driver.stop();
  vi.useRealTimers();
});

const shown = () => driver.getState().resultsToDisplay.map(({ uuid }) => uuid);

/** Results of a source, the best first: "server 1", "server 2" and so on. */
function found(
  source: SearchResultSource,
  count: number,
  connectorId: string = source,
): FoundResult[] {
  // Scores fall by a hundredth from 1, so the third result has 0.98. Results of one source thus
  // have a clear order, and those of equal rank in different sources tie.
  return Array.from({ length: count }, (_, index) => ({
    uuid: `${connectorId} ${index + 1}`,
    title: 'Plan',
    searchResultSource: source,
    score: 1 - index / 100,
    connectorInfo: { connectorId },
  })) as unknown as FoundResult[];
}

/**
 * Pins five results by default; tests that want nothing shown at once pass a localMixinPosition of
 * 0.
 */
function batch(results: FoundResult[], more: Partial<SearchBatch> = {}): SearchBatch {
  return {
    results,
    localMixinPosition: 5,
    blockRankedResults: [],
    upstreamConnectorCount: 0,
    ...more,
  };
}

async function search(query = 'plan') {
  // Counted beforehand, so that a second search in the same test waits for its own entry and not
  // for an earlier one.
  const count = searches.length;
  driver.handleSearch(query);
  await expect.poll(() => searches.length).toBe(count + 1);
  // From here on the test moves the clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Looks up the newest search when it is called, so an older receive would feed the later search.
  return (next: SearchBatch) => searches.at(-1)?.batches.next(next);
}

it('shows the best, fills the page after a moment, and adds the rest at the end', async () => {
  const receive = await search();
  receive(batch([...found('server', 7), ...found('local_cache', 3)]));
  await expect.poll(shown).toEqual([1, 2, 3, 4, 5].map((rank) => `server ${rank}`));
  // Later batches repeat the earlier ones, and may pin another number.
  receive(batch([...found('server', 7), ...found('local_cache', 5)], { localMixinPosition: 2 }));
  // The second batch repeats ten results and brings two new ones. Of these 12, five are on the
  // page, which leaves seven waiting.
  await expect.poll(() => driver.getState().resultsQueue.length).toBe(7);
  // The page is filled after 1500 milliseconds: nothing changes one before that, and the next
  // brings it to ten.
  vi.advanceTimersByTime(1499);
  expect(shown()).toHaveLength(5);
  vi.advanceTimersByTime(1);
  expect(shown()).toHaveLength(10);
  const filled = shown();
  searches[0]?.batches.complete();
  await expect.poll(() => driver.getState().loading).toBe(false);
  // The end of the search adds the last two, but what the user already sees must not move.
  expect(shown().slice(0, 10)).toEqual(filled);
  expect(new Set(shown()).size).toBe(12);
});

it('the cloud has the say over the order in which the omnibox had found something', async () => {
  // Equal scores leave only the order of the batch to tell the results apart. The driver starts
  // with 2 and 3 and must still put 1 before them.
  const results = found('server', 3).map((result) => ({ ...result, score: 1 }));
  const prefetchedResults = results.slice(1);
  driver.handleSearch('plan', [], { prefetchedResults });
  await expect.poll(() => searches.length).toBe(1);
  searches[0]?.batches.next(batch(results));
  await expect.poll(shown).toEqual(['server 1', 'server 2', 'server 3']);
});

it('new users wait until enough of their apps have answered, but not for ever', async () => {
  // Four apps are expected. Two that have answered aren't enough, but a third releases the first
  // page of ten without waiting for the clock.
  const connected = { localMixinPosition: 0, upstreamConnectorCount: 4 };
  const two = [...found('upstream', 6, 'slack'), ...found('upstream', 6, 'jira')];
  let receive = await search();
  receive(batch(two, connected));
  await expect.poll(() => driver.getState().resultsQueue.length).toBe(12);
  vi.advanceTimersByTime(5499);
  expect(shown()).toEqual([]);
  receive(batch([...two, ...found('upstream', 1, 'notion')], connected));
  await expect.poll(shown).toHaveLength(10);

  // The next search begins on real timers, and the helper fakes them anew once it is under way.
  vi.useRealTimers();
  receive = await search('again');
  receive(batch(two, connected));
  await expect.poll(() => driver.getState().resultsQueue.length).toBe(12);
  // The same two apps again, but now the whole 5500 milliseconds pass, and the page is filled with
  // what there is.
  vi.advanceTimersByTime(5500);
  expect(shown()).toHaveLength(10);

  vi.useRealTimers();
  receive = await search('nobody to wait for');
  // No apps are expected here, so the results appear without the clock being moved.
  receive(batch(found('wharl', 3), { localMixinPosition: 0 }));
  await expect.poll(shown).toHaveLength(3);
});

it('a failure leaves what is shown and says so; what waited stays hidden', async () => {
  const receive = await search();
  receive(batch(found('server', 8)));
  await expect.poll(shown).toHaveLength(5);
  searches[0]?.batches.error(new Error('offline'));
  await expect.poll(() => driver.getState().error?.message).toContain('offline');
  // Three of the eight results were still waiting. A minute is far beyond the waiting times tested
  // above, so no timer can have outlived the failure.
  vi.advanceTimersByTime(60_000);
  expect(shown()).toHaveLength(5);
});

it('without the cloud, everything is shown that the others have found', async () => {
  const receive = await search();
  receive(batch(found('local_cache', 12), { localMixinPosition: 0, upstreamConnectorCount: 4 }));
  searches[0]?.batches.error(new Error('offline'));
  await expect.poll(() => driver.getState().error?.message).toContain('offline');
  // More than a page of ten, and at once, though four apps were expected: after the failure there
  // is nothing left to wait for.
  expect(shown()).toHaveLength(12);
});

it('only the newest search is carried out', async () => {
  // Holds the first search at its connections, so that it is overtaken before it reaches the
  // search service.
  const slow = Promise.withResolvers<never[]>();
  getConnections.mockReturnValueOnce(slow.promise);
  driver.handleSearch('old');
  await expect.poll(() => getConnections.mock.calls.length).toBe(1);
  driver.handleSearch('too quick');
  driver.handleSearch('new');
  await expect.poll(() => searches.map(({ query }) => query)).toEqual(['new']);
  // The old search gets its connections only now. It must neither begin nor disturb the new one,
  // which the count of one below confirms.
  slow.resolve([]);
  searches[0]?.batches.next(batch(found('server', 1)));
  await expect.poll(shown).toHaveLength(1);
  expect(searches).toHaveLength(1);
  expect(driver.getState().query).toBe('new');
});

it("developers' flags go to the cloud with the query, and aren't part of what is shown", async () => {
  driver.handleSearch('plan', [], { magicFlags: 'ranker:new,depth:2' });
  // The flags are added to the text that is sent, while the state keeps the query as typed.
  const sent = 'plan #answers_experimental_flags=ranker:new,depth:2';
  await expect.poll(() => searches.map(({ query }) => query)).toEqual([sent]);
  expect(driver.getState().query).toBe('plan');
});

it('the last 24 hours end now, however old the address is that asks for them', async () => {
  const [start, end] = ['2020-01-01T08:00:00Z', '2020-01-02T08:00:00Z'];
  const custom: SearchFilter = { id: 'custom', type: 'lastUpdated', parameters: { start, end } };
  const asked = Date.now();
  // Both filters carry the same old dates and differ only in their id, so the id alone must decide
  // which of them is renewed.
  driver.handleSearch('plan', [{ ...custom, id: 'last-24-hours' }, custom]);
  await expect.poll(() => searches.length).toBe(1);
  const [lastDay, chosenDays] = searches[0]?.filters ?? [];
  const { parameters } = lastDay as typeof custom;
  // The end has moved from 2020 to the time of the search or later, whereas the days chosen by
  // hand arrive unchanged.
  expect(Number(new Date(parameters.end ?? 0))).toBeGreaterThanOrEqual(asked);
  expect(chosenDays).toEqual(custom);
});
