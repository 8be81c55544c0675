/*
 * Runs whole sinks, from the reporter down to the span store, against a cloud that is a function
 * in the test. A recorded metric is buffered, stored and then sent: at once where the interval is
 * 0, otherwise when a test fires the timers by hand. As this goes on in promises that the caller
 * never sees, the tests poll the noted requests and events. Some also look at the request after
 * the one with their metric, since there the sink tells what it counted about itself.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { makeNopExceptionReporter } from './exception-reporter.ts';
import { BrowserPerformanceClock, toMilliseconds } from './instant.ts';
import { Instrumentation } from './instrumentation.ts';
import { MetricsReporterImpl } from './metrics-reporter.ts';
import { Apiv2MetricsSink } from './metrics-sink.ts';
import type { OperatingSystem, RecordRequest, RecordResponse } from './record-request.ts';
import { getDatabase, SpanStore } from './span-store.ts';

const metric = { ns: 'search', name: 'latency' };

/** Answered to all requests, unless a test says otherwise. 0: whatever comes is published at once. */
const immediately: RecordResponse = {
  reporting_configs: [{ metric_namespace: 'search' }, { metric_namespace: 'zeph_client' }],
  publication_interval_seconds: 0,
};

const opened: (() => Promise<void>)[] = [];
// Taking the entries out with splice leaves the list empty, so a later test doesn't close these
// stores again.
afterEach(async () => {
  vi.restoreAllMocks();
  for (const close of opened.splice(0)) await close();
});

interface SinkSetup {
  /** Pages that share a store have the same. */
  storeName?: string;
  config?: RecordResponse | undefined;
  /** The start waits for it. */
  whenReady?: Promise<void>;
  /**
   * May throw, too, which stands for a request that failed.
   */
  answer?: (request: RecordRequest) => Promise<RecordResponse> | RecordResponse;
  os?: OperatingSystem['name']['.tag'];
}

/** A page's sink with a real store, a cloud that notes its requests, and timers that tests fire. */
function startSink(setup: SinkSetup = {}) {
  // A random name gives a test a store of its own; spans left by one test would otherwise turn up
  // in the requests of another.
  const { storeName = crypto.randomUUID(), whenReady, os = 'mac' } = setup;
  const { config = immediately, answer = () => config } = setup;
  const requests: RecordRequest[] = [];
  const events: string[] = [];
  // Timers that the sink has asked for and that have not ended yet, in the order in which they
  // were started.
  let timers: { seconds: number; callback: () => boolean }[] = [];
  const clock = new BrowserPerformanceClock();
  const store = getDatabase(storeName);
  opened.push(async () => (await store)?.close());
  const sink = new Apiv2MetricsSink(
    async () => ({
      async clientMetricsRecord(request) {
        requests.push(request);
        return { result: await answer(request) };
      },
    }),
    clock,
    async () => {
      await whenReady;
      const state = { filterID: 1, namespaceCoinState: [] };
      // Asks whether the key is there, because a default also replaces an explicit undefined. A
      // test that passes config: undefined wants a start without a configuration, not the usual
      // one.
      return { knownNamespaces: [], config: 'config' in setup ? setup.config : config, state };
    },
    () => undefined,
    {
      executeEvery: (period, callback) =>
        void timers.push({ seconds: toMilliseconds(period) / 1000, callback }),
    },
    Math.random,
    () => store,
    {
      detectBrowser: () => 'chrome',
      detectOS: () => ({ name: { '.tag': os }, version: 'unknown' }),
    },
    makeNopExceptionReporter(),
    'test',
    () => '',
    { emit: (event: string, type = '') => void events.push(`${event} ${type}`.trim()) },
  );
  return {
    sink,
    reporter: MetricsReporterImpl.root(sink, clock),
    requests,
    events,
    store,
    timers: () => timers.map(({ seconds }) => seconds),
    fireTimers() {
      // Fires every timer once, whatever its period, and keeps those whose callback gives true, as
      // the sink expects of its executor.
      timers = timers.filter(({ callback }) => callback());
    },
  };
}

/** Samples of each metric in a request, by its name. */
function samplesOf(request: RecordRequest | undefined): Record<string, number[]> {
  // Goes down from scopes through descendants to metrics and drops the tags on the way: samples of
  // one name end up in one list, even if they came in several groups.
  const metrics = request?.scopes.flatMap((scope) => scope.descendants).flatMap((d) => d.metrics);
  const samples: Record<string, number[]> = {};
  for (const { name, data } of metrics ?? []) {
    const key = name.value.string_value;
    samples[key] = [...(samples[key] ?? []), ...data.samples];
  }
  return samples;
}

test('before the configuration arrives 5,000 spans wait, and the rest is counted', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { promise: whenReady, resolve } = Promise.withResolvers<void>();
  const { reporter, requests, events } = startSink({ whenReady });
  const stats = reporter.createStats(metric);
  // Runs 5,001 times, from 0 to 5000. As the start still waits, nothing can be flushed in between,
  // and the last value finds the buffer full.
  for (let value = 0; value <= 5000; value++) stats.record(value);
  resolve();

  // The second request tells of the first one; there is nothing to tell of the second.
  await expect.poll(() => events).toEqual(['initialized', 'publish allowed', 'publish allowed']);
  // 0 to 4999 arrive: when the buffer is full the newcomer is dropped, not the oldest.
  expect(samplesOf(requests[0])).toEqual({ latency: Array.from({ length: 5000 }, (_, i) => i) });
  expect(samplesOf(requests[1])).toMatchObject({
    'samples_sink/submitted_spans': [5001],
    'samples_sink/overflow_spans': [1],
    'samples_sink/retained_samples': [5000],
    'samples_sink/request/attempts': [1],
  });
  expect(requests).toHaveLength(2);
});

test('of two open pages one publishes in a period, and all that both recorded', async () => {
  const storeName = crypto.randomUUID();
  // With an interval other than 0 a flush only stores the spans, so nothing is sent before the
  // timers fire.
  const config = { ...immediately, publication_interval_seconds: 3600 };
  const pages = [startSink({ storeName, config }), startSink({ storeName, config })];
  for (const { reporter } of pages) reporter.createStats(metric).record(7);
  const store = await pages[0]?.store;
  const stored = async () => {
    let count = 0;
    // Looks into the store without changing it: all spans are handed back as staying, and no
    // scopes are taken.
    await store?.takeScopes(1, (spans) => {
      count = spans.length;
      return { scopes: [], staying: spans };
    });
    return count;
  };
  // Both pages must have stored their span before a timer fires, or the page that publishes could
  // miss the other's.
  await expect.poll(stored).toBe(2);

  // The spy still calls the real method; it only lets the test see what each page was told. Which
  // page comes first is open, hence the sort.
  const check = vi.spyOn(SpanStore.prototype, 'checkAndSetPublishTime');
  for (const { fireTimers } of pages) fireTimers();
  await expect
    .poll(() => check.mock.settledResults.map(({ value }) => value).sort())
    .toEqual([false, true]);
  // The page that got false emits nothing, not even a denial, so one event is left for both pages.
  const events = () => pages.flatMap((page) => page.events).filter((e) => e !== 'initialized');
  await expect.poll(events).toEqual(['publish allowed']);
  const requests = pages.flatMap((page) => page.requests);
  expect(requests.map(samplesOf)).toEqual([{ latency: [7, 7] }]);
});

/**
 * The cause says that no connection came about, while the timeout leaves open whether the cloud
 * got the request.
 */
const refused = Object.assign(new Error('fetch failed'), { cause: { code: 'ECONNREFUSED' } });
const late = new DOMException('too late', 'TimeoutError');

test.each([
  ['surely did not arrive goes out later', refused, [1, 2], 0],
  ['may have arrived is not sent twice', late, [2], 1],
])('what %s', async (_, failure, samples, dropped) => {
  let isDown = true;
  const { reporter, requests, events } = startSink({
    answer() {
      if (isDown) throw failure;
      return immediately;
    },
  });
  const stats = reporter.createStats(metric);
  stats.record(1);
  // The event comes although the request failed: it tells that the sink was free to publish, not
  // that the cloud has answered.
  await expect.poll(() => events).toEqual(['initialized', 'publish allowed']);
  isDown = false;
  stats.record(2);
  // The failed request, the one with the metric 2, and the one in which the sink reports about
  // both.
  await expect.poll(() => requests.length).toBe(3);
  // After a refusal 1 is sent again together with 2. After a timeout 1 is given up and counted as
  // a dropped sample instead.
  expect(samplesOf(requests[1])).toEqual({ latency: samples });
  expect(samplesOf(requests[2])).toMatchObject({
    'samples_sink/retained_samples': [2],
    'samples_sink/request/dropped_samples': [dropped],
    'samples_sink/request/attempts': [2],
  });
});

test('a pause of the cloud holds publications back, not the metrics', async () => {
  const config = { ...immediately, stop_publication_for_seconds: 30 };
  const { reporter, requests, events, timers, fireTimers } = startSink({
    config,
    answer: () => immediately,
  });
  reporter.createStats(metric).record(1);
  // The pause comes before the initialization, since the sink applies the configuration first and
  // then says that it is ready.
  await expect.poll(() => events).toEqual(['publicationPaused', 'initialized', 'publish denied']);
  // The interval 0 needs no timer, so the one here belongs to the pause.
  expect(timers()).toEqual([30]);
  fireTimers();
  expect(events.at(-1)).toBe('publicationResumed');
  // The end of the pause sends nothing by itself. The next metric does, and takes along the 1 that
  // waited in the store.
  reporter.createStats(metric).record(2);
  await expect.poll(() => samplesOf(requests[0])).toEqual({ latency: [1, 2] });
});

test('only another interval starts another timer', async () => {
  // Without a configuration of the namespace, each publication asks the cloud.
  const every = (seconds: number) => ({ publication_interval_seconds: seconds });
  // The same interval, another one, and none at all.
  const answers = [every(60), every(90), every(0)];
  const now = vi.spyOn(Date, 'now');
  const { reporter, events, timers, fireTimers } = startSink({
    config: every(60),
    answer: () => answers.shift() ?? every(0),
  });
  await expect.poll(() => events).toEqual(['initialized']);
  const seen = [];
  for (const hour of [1, 2, 3]) {
    // Steps of an hour are longer than any interval used here, so the store finds a publication
    // due in each round.
    now.mockReturnValue(hour * 3_600_000);
    reporter.createStats(metric).record(hour);
    fireTimers();
    // One event for the initialization and one for each round. By then the answer has been
    // applied, so the timers can be read.
    await expect.poll(() => events.length).toBeGreaterThan(hour);
    seen.push(timers());
  }
  fireTimers();
  // 60 again starts nothing. 90 starts a second timer, and the one of 60 ends when it next fires.
  // 0 starts none, so the one of 90 ends in the last firing.
  expect([...seen, timers()]).toEqual([[60], [60, 90], [90], []]);
});

test('a namespace that the cloud has not configured makes it do so', async () => {
  const { reporter, requests } = startSink({
    config: { ...immediately, reporting_configs: [] },
    answer: () => immediately,
  });
  reporter.createStats(metric).record(1);
  // The request carries no spans, just the name that lacks a configuration. The 1 stays in the
  // store until the answer has configured it.
  await expect.poll(() => requests).toMatchObject([{ scopes: [], known_namespaces: ['search'] }]);
  reporter.createStats(metric).record(2);
  await expect.poll(() => samplesOf(requests[1])).toEqual({ latency: [1, 2] });
});

test('phones report about themselves at once', async () => {
  const { reporter, requests, store, events } = startSink({ os: 'ios' });
  reporter.createStats(metric).record(1);
  await expect.poll(() => events.at(-1)).toBe('publish allowed');
  // Here the second request doesn't wait for another metric; it carries the counts of the first.
  expect(requests).toHaveLength(2);
  expect(requests[1]?.known_namespaces).toEqual(['zeph_client']);
  expect(samplesOf(requests[1])).toMatchObject({ 'samples_sink/submitted_spans': [1] });
  // Nothing may be left in the store, or the same counts would be reported twice.
  const left = await (await store)?.loadInstrumentation(Instrumentation.empty());
  expect(left).toEqual(Instrumentation.empty());
});

test('without a configuration nothing is kept', async () => {
  const { promise: whenReady, resolve } = Promise.withResolvers<void>();
  const { sink, reporter } = startSink({ whenReady, config: undefined });
  reporter.createStats(metric).record(1);
  resolve();
  // Once the start has failed, nothing is counted any more.
  await expect
    .poll(() => {
      // Compares two readings, because what was counted before the start failed remains. While the
      // start is pending a round gives 1, afterwards 0.
      const before = sink.cloneInstrumentation().submittedSpans;
      reporter.createStats(metric).record(2);
      return sink.cloneInstrumentation().submittedSpans - before;
    })
    .toBe(0);
});
