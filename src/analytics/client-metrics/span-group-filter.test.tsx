/*
 * Runs the filter against a real span store, with storage times and a clock that the tests set by
 * hand. Spans go in through `record`, and `take` gives back the samples that a filter from
 * `createFilter` lets out. Taking changes the store, so the order of calls within a test matters,
 * and a further `take` shows what had stayed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimeUnit } from './instant.ts';
import type { MetricReportingConfig, StickyCoin } from './record-request.ts';
import { makeNamespaceMap, SpanGroupFilter } from './span-group-filter.ts';
import { getDatabase, type SpanStore } from './span-store.ts';

const listLimit = 6;
let store: SpanStore;
beforeEach(async () => {
  // A random name gives each test a database of its own, so no spans carry over.
  const opened = await getDatabase(crypto.randomUUID(), listLimit);
  if (!opened) throw new Error('This browser has no database');
  store = opened;
});
afterEach(() => {
  vi.restoreAllMocks();
  store.close();
});

/** A numeric span a sample, stored at that time in seconds. */
async function record(samples: number[], at = 0, namespace = 'search'): Promise<void> {
  // The store stamps spans with this time in whole seconds, hence the factor of 1000.
  vi.spyOn(Date, 'now').mockReturnValue(at * 1000);
  await store.storeIncomingSpans(
    samples.map((sample) => ({
      type: 'histogram' as const,
      namespace,
      metricName: 'latency',
      tags: { page: sample % 2 ? 'odd' : 'even' },
      samples: [sample],
    })),
  );
}

/**
 * Both 'search' and 'stacks' get the given config, and spans of other namespaces stay in the
 * store. The clock decides only about pauses, while `now` decides which period is still running.
 */
function createFilter(
  config: Omit<MetricReportingConfig, 'metric_namespace'> = {},
  maxScopes?: number,
) {
  const clock = { seconds: 0, now: () => ({ value: clock.seconds, unit: TimeUnit.SECONDS }) };
  const configs = ['search', 'stacks'].map((metric_namespace) => ({ ...config, metric_namespace }));
  const namespaces = makeNamespaceMap(configs, { filterID: 0, namespaceCoinState: [] });
  const filter = new SpanGroupFilter(7, () => 0.5, clock, maxScopes, namespaces);
  const publish = (now = 0) => filter.partitionAndSerializeSpans(store, {}, now, ['stacks']);
  /** The samples of each scope, a list for each set of tags. */
  const take = async (now = 0) =>
    (await publish(now)).scopes.map(({ descendants }) =>
      descendants.map(({ metrics }) => metrics.flatMap(({ data }) => data.samples)),
    );
  return { filter, clock, publish, take };
}

// Samples 1 and 3 share the tag 'odd' and 2 has 'even', which makes two lists in one scope.
// 'stacks' is published but not counted, so 3 spans are retained and not 4.
test('spans leave once, together with those of the same tags', async () => {
  await record([1, 2, 3]);
  await record([4], 0, 'stacks');
  await record([5], 0, 'unheard-of');
  const { publish, take } = createFilter();
  const partition = await publish();
  expect(partition).toMatchObject({
    storedNamespaces: new Set(['search', 'stacks', 'unheard-of']),
    spansRetained: 3,
    samplesRetainedByNs: new Map([['search', 3]]),
  });
  expect(await take()).toEqual([]);
  await partition.putBack();
  expect(await take()).toEqual([[[1, 3], [2]], [[4]]]);
});

test('a sample that JSON lacks does not cost the others', async () => {
  await record([1, Number.NaN, Number.POSITIVE_INFINITY]);
  expect(await createFilter().take()).toEqual([[[1]]]);
});

// The first take builds two scopes and leaves the second in the store; the next take gets that
// one, and the last finds nothing.
test('a request holds no more scopes than the cloud wants', async () => {
  await record([1]);
  await record([2], 0, 'stacks');
  const { take } = createFilter({}, 1);
  expect([await take(), await take(), await take()]).toEqual([[[[1]]], [[[2]]], []]);
});

// In periods of 60 seconds, 119 falls into period 1 and 120 into period 2. At 121 and 179 period 2
// is still running, so its spans wait; at 180 period 3 begins, and 3 and 5 leave together.
test('each period is published as a whole when it is over', async () => {
  await record([1], 119);
  await record([3], 120);
  const { take } = createFilter({ aggregation_interval_seconds: 60 });
  expect(await take(121)).toEqual([[[1]]]);
  await record([5], 179);
  expect([await take(179), await take(180)]).toEqual([[], [[[3, 5]]]]);
});

// The pause counts from the making of the filter, at 0 on the clock: after 9 seconds it still
// holds, after 10 it is over.
test('a paused namespace waits', async () => {
  await record([1]);
  const { clock, take } = createFilter({ stop_publication_for_seconds: 10 });
  clock.seconds = 9;
  expect(await take()).toEqual([]);
  clock.seconds = 10;
  expect(await take()).toEqual([[[1]]]);
});

const always: StickyCoin = { fraction: 1, stickiness: { limit: { '.tag': 'permanent' } } };

test.each([
  { drop_samples: always },
  { drop_periods: always },
  { drop_fraction_of_hosts_per_metric: 1 },
])('what the cloud does not want is dropped: %o', async (config) => {
  await record([1, 2]);
  const { take, filter } = createFilter(config);
  expect(await take()).toEqual([]);
  // A filter without drop rules finds nothing either, so the spans are gone and not merely
  // waiting.
  expect(await createFilter().take()).toEqual([]);
  // The period coin is observed once for the single period, the samples coin once for each of the
  // two spans. Dropping by fraction uses no coin.
  const [{ coins } = {}] = filter.getState().namespaceCoinState;
  const { dropPeriodCoin, dropSamplesCoin } = coins ?? {};
  expect([dropPeriodCoin?.numTimesChecked, dropSamplesCoin?.numTimesChecked]).toEqual([
    'drop_periods' in config ? 1 : 0,
    'drop_samples' in config ? 2 : 0,
  ]);
});

// Seven spans meet a limit of 6, so the second write removes the oldest one, with sample 1.
test('the newest spans stay when there are too many', async () => {
  await record([1, 3, 5, 7]);
  await record([9, 11, 13]);
  expect(await createFilter().take()).toEqual([[[3, 5, 7, 9, 11, 13]]]);
});
