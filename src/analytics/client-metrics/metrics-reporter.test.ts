/*
 * Feeds the reporter a clock set by hand and a sink that merely notes what it gets, so that the
 * tests can compare the exact spans that come out. The sink receives a span in the same call that
 * records the value, hence no test has to wait. The last tests call the validators of names and
 * tags directly and match their messages.
 */
import { expect, test } from 'vitest';
import { TimeUnit } from './instant.ts';
import { validateMetricName, validateNamespace, validateTags } from './metric-names.ts';
import type { MetricSetSpan, MetricSpan } from './metric-span.ts';
import { MetricsReporterImpl } from './metrics-reporter.ts';

function startReporter() {
  const spans: (MetricSpan | MetricSetSpan)[] = [];
  // Reads the value anew at each call, so a test moves time by setting it. The unit is seconds: a
  // step of 1 is recorded as 1000 ms.
  const clock = { value: 0, now: () => ({ value: clock.value, unit: TimeUnit.SECONDS }) };
  const sink = {
    recordSpan: (span: MetricSpan) => void spans.push(span),
    recordSetSpan: (span: MetricSetSpan) => void spans.push(span),
  };
  return { reporter: MetricsReporterImpl.root(sink, clock, 'origin'), clock, spans };
}

const metric = { ns: 'search', name: 'request/latency' };

test('the tags closest to the metric count', () => {
  const { reporter, spans } = startReporter();
  // Where names clash the inner tag wins: a is 1 in the child but 2 in the metric, while b comes
  // through from the child. The root itself stays without tags, as the set below shows.
  reporter.child({ a: '1', b: '1' }).createStats(metric, { a: '2' }).recordDuration(2, 2);
  reporter.createSet(metric).observeOriginId();
  const named = { namespace: 'search', metricName: 'request/latency' };
  expect(spans).toEqual([
    { ...named, type: 'histogram', tags: { a: '2', b: '1' }, samples: [2000] },
    { ...named, type: 'set', tags: {}, value: 'origin' },
  ]);
});

test('counters and timers begin anew when they are recorded', () => {
  const { reporter, clock, spans } = startReporter();
  const counter = reporter.createCounter(metric);
  counter.record();
  counter.increment(3);
  // 0 + 3 - 5 gives -2: a counter may go below zero.
  counter.decrement(5);
  counter.record();
  counter.record();
  clock.value = 10;
  const timer = reporter.createTimer(metric);
  clock.value = 12;
  timer.record();
  clock.value = 13;
  // Measured from 12, where the record before began anew, and not from 10.
  timer.record();
  clock.value = 20;
  timer.reset();
  clock.value = 21;
  // Counts from the reset at 20, so the 7 seconds between 13 and 20 are in no sample.
  timer.record();
  expect(spans.flatMap((span) => ('samples' in span ? span.samples : []))).toEqual([
    0, -2, 0, 2000, 1000, 1000,
  ]);
});

test('what is no number never reaches the sink', () => {
  const { reporter, spans } = startReporter();
  // @ts-expect-error Callers may have got it from outside.
  expect(() => reporter.createStats(metric).record('7')).toThrow('value must be a number');
  // @ts-expect-error
  expect(() => reporter.createSet(metric).observe(7)).toThrow('value must be a string');
  expect(spans).toEqual([]);
});

test.each([
  ["namespace identifier '_a' is invalid: invalid prefix", () => validateNamespace('_a')],
  ["namespace identifier 'a b' is invalid: invalid characters", () => validateNamespace('a b')],
  ["namespace identifier 'a/b' is invalid: invalid characters", () => validateNamespace('a/b')],
  ["metric name identifier '' is invalid: is empty", () => validateMetricName('')],
  [
    "metric name identifier '/é' is invalid: invalid prefix,invalid characters",
    () => validateMetricName('/é'),
  ],
  ['is invalid: exceeds 256 characters', () => validateTags({ a: 'x'.repeat(257) })],
  ["tag value identifier '' is invalid: is empty", () => validateTags({ a: '' })],
  ["tag name identifier 'a\n' is invalid: invalid characters", () => validateTags({ 'a\n': '1' })],
])('%s', (message, check) => {
  // A string given to toThrow need only be a part of the message, so the row with 257 characters
  // can leave out the long value.
  expect(check).toThrow(message);
});

test('tag values may hold anything', () => {
  expect(validateTags({ a: ' é/' })).toEqual({ a: ' é/' });
});
