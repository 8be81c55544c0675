/*
 * Follows the counts through merging, through recording by a reporter and into the scope of a
 * request. A small sink collects the spans, so the tests see what the reporter passes on.
 */
import { expect, test } from 'vitest';
import { BrowserPerformanceClock } from './instant.ts';
import { Instrumentation } from './instrumentation.ts';
import type { MetricSetSpan, MetricSpan } from './metric-span.ts';
import { MetricsReporterImpl } from './metrics-reporter.ts';
import { hash } from './value-hash.ts';

function countSome(): Instrumentation {
  const counts = { ...Instrumentation.empty(), requestAttempts: 1, overflowSpans: 2 };
  Instrumentation.incrementRetainedSamples(counts, 'search', 3);
  Instrumentation.incrementRetainedSamples(counts, 'stacks', 4);
  Instrumentation.incrementSetObservations(counts, 'UNCONFIGURED', 5);
  return counts;
}

test('merging adds up each count', () => {
  const counts = countSome();
  expect(Instrumentation.merge(counts, Instrumentation.empty())).toEqual(counts);
  // The other side lacks most fields, which count as 0. "search" becomes 3 + 1 = 4, "chat" is new,
  // and the total of retained samples stays at 7, as the other side brings none.
  expect(Instrumentation.merge(counts, { retainedSamplesByNs: { search: 1, chat: 1 } })).toEqual({
    ...counts,
    retainedSamplesByNs: { search: 4, stacks: 4, chat: 1 },
  });
});

test('counts are recorded once, and only with samples of others', () => {
  const spans: (MetricSpan | MetricSetSpan)[] = [];
  const sink = {
    recordSpan: (span: MetricSpan) => void spans.push(span),
    recordSetSpan: (span: MetricSetSpan) => void spans.push(span),
  };
  const reporter = MetricsReporterImpl.root(sink, new BrowserPerformanceClock(), 'here');
  const report = (counts: Instrumentation) =>
    Instrumentation.report(counts, reporter, 12, 30, 'qep-client');

  const quiet = { ...Instrumentation.empty(), requestAttempts: 3, setObservations: 2 };
  // Without retained samples only the attempts are cleared. The two set observations wait for a
  // later report.
  expect(report(quiet)).toEqual({ ...quiet, requestAttempts: 0 });
  expect(spans).toEqual([]);

  expect(report(countSome())).toEqual(Instrumentation.empty());
  const tags = { client_version: '30', origin_kind: 'qep-client' };
  const retained = spans.filter(({ metricName }) => metricName.endsWith('retained_samples_by_ns'));
  expect(retained).toMatchObject([
    { namespace: 'zeph_client', samples: [3], tags: { ...tags, namespace: 'search' } },
    { namespace: 'zeph_client', samples: [4], tags: { ...tags, namespace: 'stacks' } },
  ]);
  // The set with the origin's id is recorded after all numbers, hence the last span.
  expect(spans.at(-1)).toMatchObject({ value: 'here', tags });
});

test('as a scope, nothing counted gives one metric each', () => {
  const { descendants } = Instrumentation.toScope(Instrumentation.empty(), 'here', 12, {});
  const metrics = descendants.flatMap((group) => group.metrics);
  // Twelve plain numbers and the set of hosts. The three lists by namespace are empty and add
  // nothing. The latency of 12 is the tenth number.
  expect(metrics).toHaveLength(13);
  expect(metrics.map(({ data }) => data.samples[0])).toEqual([
    ...[0, 0, 0, 0, 0, 0, 0, 0, 0, 12, 0, 0],
    hash('here'),
  ]);
});
