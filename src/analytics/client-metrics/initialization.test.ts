/*
 * Runs the start of the metrics client against a storage in memory, a faked date and a cloud that
 * answers from a callback. A test fills the storage under one time, then starts under another, and
 * the difference is the age of the cache. It then looks at three things: what the start gives
 * back, which requests went out and what was reported. One test also holds the stored bytes
 * against the generated schema.
 */
import { fromBinary, toBinary, toJson } from '@bufbuild/protobuf';
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import { afterEach, expect, test, vi } from 'vitest';
import { QvornMetricsCacheDataSchema } from '#schemas/metrics-cache.ts';
import { writeConfiguration } from './configuration-cache.ts';
import { makeDefaultInitialization } from './initialization.ts';
import { getOriginId } from './page-storage.ts';
import type { MetricReportingConfig, RecordRequest, RecordResponse } from './record-request.ts';
import { metricsCache } from './stored-configuration.ts';
import { marshalProto } from './stored-message.ts';

// The helpers below leave the date faked, so it has to be given back after each test.
afterEach(() => vi.useRealTimers());

const storedAt = 1_700_000_000_000;
const configKey = 'zeph-sink-cache';
/**
 * Its last flip lies half a second before storedAt: 5e8 nanoseconds after the second that precedes
 * it.
 */
const coin = {
  lastFlipTime: { seconds: 1_699_999_999n, nanos: 5e8 },
  lastResult: true,
  numTimesChecked: 2,
};
const state = {
  filterID: 7,
  namespaceCoinState: [
    { namespace: 'search', coins: { dropPeriodCoin: coin, dropSamplesCoin: undefined } },
  ],
};

function createStorage(entries: Record<string, string> = {}) {
  const values = new Map(Object.entries(entries));
  return {
    values,
    // A missing key gives null, not undefined, as the storage of a browser does.
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => void values.set(key, value),
  };
}

function startAt(timeMs: number, answer: () => RecordResponse) {
  // Only Date is replaced. Timers and promises run as usual, so the tests can await the start
  // without moving a clock.
  vi.useFakeTimers({ toFake: ['Date'], now: timeMs });
  const requests: RecordRequest[] = [];
  const reports: unknown[] = [];
  const initialize = makeDefaultInitialization(
    async () => ({
      async clientMetricsRecord(request) {
        // The request is noted before the answer is made, so it is kept even when the callback
        // throws.
        requests.push(request);
        return { result: answer() };
      },
    }),
    {
      detectBrowser: () => 'chrome',
      detectOS: () => ({ name: { '.tag': 'mac' }, version: 'unknown' }),
    },
    {
      reportException: ({ severity, tags }) => void reports.push({ severity, tags }),
      reportStack: (message, { tags, exc_extra }) =>
        void reports.push({ message, tags, exc_extra }),
    },
  );
  return { initialize, requests, reports };
}

/**
 * Only the name and the refresh time differ between namespaces, so the tests on age depend on
 * nothing else.
 */
function namespaceConfig(name: string, refreshSeconds: number): MetricReportingConfig {
  return {
    metric_namespace: name,
    max_time_until_refresh_seconds: refreshSeconds,
    stop_publication_for_seconds: 1,
    drop_samples: { fraction: 0.25, stickiness: { limit: { '.tag': 'permanent' } } },
    drop_periods: undefined,
    drop_fraction_of_hosts_per_metric: 0.5,
    aggregation_interval_seconds: 60,
  };
}

const config: RecordResponse = {
  reporting_configs: [namespaceConfig('search', 100), namespaceConfig('stacks', 50)],
  publication_interval_seconds: 30,
  max_scopes_per_request: 20,
  stop_publication_for_seconds: 0,
  debug_infos: ['hello'],
};

function createFilledStorage() {
  const storage = createStorage();
  // The date must be set before the writing, because it becomes the time stored with the
  // configuration.
  vi.useFakeTimers({ toFake: ['Date'], now: storedAt });
  writeConfiguration(storage, config, state);
  return storage;
}

test('a fresh configuration serves the next page without a request', async () => {
  const storage = createFilledStorage();
  // 49 seconds are still below the shorter limit, the 50 of "stacks", so both namespaces count as
  // fresh.
  const { initialize, requests, reports } = startAt(storedAt + 49_000, () => ({}));
  const started = await initialize(storage, 'origin');
  expect(started).toEqual({ knownNamespaces: ['search', 'stacks'], config, state });
  expect([requests, reports]).toEqual([[], []]);
});

test('the configuration stands in its file as in its schema', async () => {
  const storage = createFilledStorage();
  const stored = fromBinary(
    QvornMetricsCacheDataSchema,
    base64Decode(storage.values.get(configKey) ?? ''),
  );
  // Both namespaces share these values in the names of the schema's JSON, where the tagged
  // "permanent" has become an empty message.
  const coins = {
    dropSamples: { fraction: 0.25, stickiness: { permanent: {} } },
    dropFractionOfHostsPerMetric: 0.5,
    aggregationIntervalSeconds: 60,
    stopPublicationForSeconds: 1,
  };
  // The zero in stop_publication_for_seconds does not show up in this JSON, yet reading the cache
  // at the end of the test must give it back.
  expect(toJson(QvornMetricsCacheDataSchema, stored)).toEqual({
    config: {
      reportingConfigs: [
        { metricNamespace: 'search', maxTimeUntilRefreshSeconds: 100, ...coins },
        { metricNamespace: 'stacks', maxTimeUntilRefreshSeconds: 50, ...coins },
      ],
      publicationIntervalSeconds: 30,
      maxScopesPerRequest: 20,
      debugInfos: ['hello'],
    },
    timeStored: '2023-11-14T22:13:20Z',
    state: {
      filterID: 7,
      namespaceCoinState: {
        search: {
          dropPeriodCoin: {
            lastFlipTime: '2023-11-14T22:13:19.500Z',
            lastResult: true,
            numTimesChecked: 2,
          },
        },
      },
    },
  });
  // Now the other direction: bytes written by the schema's own encoder must be readable for the
  // start as well.
  storage.setItem(configKey, base64Encode(toBinary(QvornMetricsCacheDataSchema, stored)));
  const { initialize } = startAt(storedAt, () => ({}));
  expect(await initialize(storage, '')).toMatchObject({ config, state });
});

test('one namespace past its time renews all of them', async () => {
  const storage = createFilledStorage();
  const answer = { publication_interval_seconds: 5 };
  // At exactly 50 seconds "stacks" is no longer fresh, while "search" would have another 50. One
  // request still has to name both.
  const { initialize, requests, reports } = startAt(storedAt + 50_000, () => answer);
  const { config: renewed, state: newState } = await initialize(storage, 'origin');
  expect(renewed).toBe(answer);
  // The coins of the cached state are not carried over when the configuration comes from the
  // cloud.
  expect(newState.namespaceCoinState).toEqual([]);
  expect(requests).toMatchObject([
    {
      scopes: [],
      known_namespaces: ['search', 'stacks'],
      trigger: { '.tag': 'trigger_heartbeat' },
      origin_identifier: 'origin',
    },
  ]);
  expect(reports).toEqual([]);
});

const cacheTags = ['js:web:zeph-sink', 'js:web:zeph-sink/local-storage'];
/**
 * Holds a state but neither a configuration nor a time, so it can be decoded and is still of no
 * use.
 */
const incomplete = marshalProto(metricsCache, { config: undefined, timeStored: undefined, state });

// The last row fills its storage while the table is built. Each test then starts one second before
// storedAt, which makes the age of that cache -1.
test.each([
  ['damaged', '%%%', { severity: 'non-critical' }],
  ['incomplete', incomplete, { message: 'Sink cache was missing data' }],
  [
    'of the future',
    createFilledStorage().values.get(configKey) ?? '',
    {
      message: 'Sink cache was stored in the future instead of the past',
      exc_extra: { cacheDataAge: -1 },
    },
  ],
])('a cache that is %s is reported and renewed', async (_, text, report) => {
  const { initialize, requests, reports } = startAt(storedAt - 1000, () => config);
  const started = await initialize(createStorage({ [configKey]: text }), '');
  expect(started.config).toBe(config);
  // Nothing of an unusable cache is kept, not even the names of its namespaces.
  expect(requests).toMatchObject([{ known_namespaces: [] }]);
  expect(reports).toEqual([{ ...report, tags: cacheTags }]);
});

// The first message only contains an expected text, which is enough to keep it out of the reports.
// The second matches none and is reported once.
test.each([
  ['oops: user_not_logged_in', []],
  ['boom', [{ severity: 'operational', tags: ['js:web:zeph-sink'] }]],
])('a failed start ends without a configuration: %s', async (message, expected) => {
  const { initialize, reports } = startAt(storedAt, () => {
    throw new Error(message);
  });
  // Without a storage there is no cache to read, so the start goes straight to the failing cloud.
  // It must resolve all the same.
  expect((await initialize(undefined, '')).config).toBeUndefined();
  expect(reports).toEqual(expected);
});

test('the id of an installation is made once', () => {
  const storage = createStorage();
  // The second maker finds the id of the first in the storage. Without a storage no id is made and
  // the result is empty.
  expect(getOriginId(storage, () => 'first')).toBe('first');
  expect(getOriginId(storage, () => 'second')).toBe('first');
  expect(getOriginId(undefined, () => 'third')).toBe('');
});
