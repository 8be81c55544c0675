/*
 * Keeps the sink's counts about its own work and turns them into metrics. The functions work on
 * plain objects: the increments change the object they get, while merging and reporting give back
 * another one. Counts leave in one of two ways, through a reporter like other metrics or as a
 * finished scope for a request. Both ways draw on the same list of metrics, so names and values
 * agree. After a report the caller must go on with the returned counts, or the same numbers are
 * reported again.
 */
import type { Tags } from './metric-names.ts';
import type { MetricsReporterImpl } from './metrics-reporter.ts';
import { formatTags, type MetricScope, toText } from './record-request.ts';
import { hash } from './value-hash.ts';

/** Namespace in which the sink reports about itself. */
export const SELF_INSTRUMENTATION_NAMESPACE = 'zeph_client';

type Counts = Record<string, number>;

/** What became of the recorded values. */
export interface Instrumentation {
  submittedSpans: number;
  submittedSamples: number;
  /**
   * Adds up to the total above as long as both are changed through incrementSubmittedSamples.
   */
  submittedSamplesByNs: Counts;
  /** Dropped because the memory's share was full. */
  overflowSpans: number;
  overflowSamples: number;
  /** Put into publications. */
  retainedSpans: number;
  retainedSamples: number;
  retainedSamplesByNs: Counts;
  /** Lost with publications that failed. */
  requestDroppedSamples: number;
  requestDroppedSpans: number;
  /**
   * The one count that is also cleared when a report finds no retained samples.
   */
  requestAttempts: number;
  setObservations: number;
  setObservationsByNs: Counts;
  requestDroppedSetObservations: number;
}

/**
 * Shares its name with the interface, so one import brings both the type and its functions.
 */
export const Instrumentation = {
  empty(): Instrumentation {
    // A new object on each call, the inner records included. A shared one would mix the counts of
    // different owners, because the increments write into it.
    return {
      submittedSpans: 0,
      submittedSamples: 0,
      submittedSamplesByNs: {},
      overflowSpans: 0,
      overflowSamples: 0,
      retainedSpans: 0,
      retainedSamples: 0,
      retainedSamplesByNs: {},
      requestDroppedSamples: 0,
      requestDroppedSpans: 0,
      requestAttempts: 0,
      setObservations: 0,
      setObservationsByNs: {},
      requestDroppedSetObservations: 0,
    };
  },

  // Raises the total and the namespace's part in one step, so that the two cannot drift apart.
  incrementSubmittedSamples(counts: Instrumentation, namespace: string, by: number): void {
    counts.submittedSamples += by;
    increment(counts.submittedSamplesByNs, namespace, by);
  },

  incrementSetObservations(counts: Instrumentation, namespace: string, by: number): void {
    counts.setObservations += by;
    increment(counts.setObservationsByNs, namespace, by);
  },

  incrementRetainedSamples(counts: Instrumentation, namespace: string, by: number): void {
    counts.retainedSamples += by;
    increment(counts.retainedSamplesByNs, namespace, by);
  },

  /** `other` may come from an older page, which didn't count everything yet. */
  merge(counts: Instrumentation, other: Partial<Instrumentation>): Instrumentation {
    // A field that the other side lacks counts as 0 and leaves the sum unchanged.
    const sum = (key: PlainCount) => counts[key] + (other[key] ?? 0);
    const sumByNs = (key: CountByNs) => {
      // The copy keeps `counts` as it was, since increment writes into the record it gets. With 3
      // for "search" here and 1 there, the copy ends at 4. Namespaces found on one side only are
      // kept.
      const total = { ...counts[key] };
      for (const [namespace, by] of Object.entries(other[key] ?? {})) {
        increment(total, namespace, by);
      }
      return total;
    };
    // Written out field by field, so the compiler complains here when the interface gets a new
    // count.
    return {
      submittedSpans: sum('submittedSpans'),
      submittedSamples: sum('submittedSamples'),
      submittedSamplesByNs: sumByNs('submittedSamplesByNs'),
      overflowSpans: sum('overflowSpans'),
      overflowSamples: sum('overflowSamples'),
      retainedSpans: sum('retainedSpans'),
      retainedSamples: sum('retainedSamples'),
      retainedSamplesByNs: sumByNs('retainedSamplesByNs'),
      requestDroppedSamples: sum('requestDroppedSamples'),
      requestDroppedSpans: sum('requestDroppedSpans'),
      requestAttempts: sum('requestAttempts'),
      setObservations: sum('setObservations'),
      setObservationsByNs: sumByNs('setObservationsByNs'),
      requestDroppedSetObservations: sum('requestDroppedSetObservations'),
    };
  },

  /** Records the counts as metrics and gives back those that are left to report. */
  report(
    counts: Instrumentation,
    reporter: MetricsReporterImpl,
    latencyMs: number,
    clientVersion: number,
    originKind: string,
  ): Instrumentation {
    // These metrics travel, too. Were they counted in turn, there would be something to send for ever.
    if (counts.retainedSamples === 0) return { ...counts, requestAttempts: 0 };
    // The child adds these two tags to all metrics below, the set of hosts included.
    const tagged = reporter.child({
      client_version: String(clientVersion),
      origin_kind: originKind,
    });
    for (const { name, value, tags } of listMetrics(counts, latencyMs)) {
      tagged.createStats({ ns: SELF_INSTRUMENTATION_NAMESPACE, name }, tags).record(value);
    }
    tagged.createSet({ ns: SELF_INSTRUMENTATION_NAMESPACE, name: hostsMetric }).observeOriginId();
    // Fresh zeros, because everything has been handed to the reporter. `counts` itself still holds
    // the old numbers.
    return Instrumentation.empty();
  },

  /** The same as a part of a request. */
  toScope(counts: Instrumentation, originId: string, latencyMs: number, tags: Tags): MetricScope {
    // Nothing is reset here, and no reporter is involved, so these metrics are not counted
    // themselves. Each metric gets a group of its own because the tags belong to the group. The
    // origin's id goes in as a hash, since samples are numbers.
    return {
      metric_namespace: SELF_INSTRUMENTATION_NAMESPACE,
      timestamp_sec: Math.floor(Date.now() / 1000),
      tags: formatTags(tags),
      descendants: [
        ...listMetrics(counts, latencyMs).map(({ name, value, tags: own = {} }) => ({
          tags: formatTags(own),
          metrics: [
            { name: toText(name), data: { '.tag': 'numerical_data' as const, samples: [value] } },
          ],
        })),
        {
          metrics: [
            { name: toText(hostsMetric), data: { '.tag': 'set_data', samples: [hash(originId)] } },
          ],
        },
      ],
    };
  },
};

/**
 * A new count by namespace has to be named here too. Otherwise it passes for a plain count, and
 * the addition in merge no longer compiles.
 */
type CountByNs = 'submittedSamplesByNs' | 'retainedSamplesByNs' | 'setObservationsByNs';
type PlainCount = Exclude<keyof Instrumentation, CountByNs>;

const hostsMetric = 'samples_sink/reporting_hosts';

interface SelfMetric {
  name: string;
  value: number;
  tags?: Tags;
}

/**
 * One entry for each plain count and for the latency, zeros included, but one per namespace for
 * the divided counts. A namespace without an entry therefore yields no metric at all. With 3 for
 * "search" and 4 for "stacks", retained_samples_by_ns appears twice, told apart by its tag.
 */
function listMetrics(counts: Instrumentation, latencyMs: number): SelfMetric[] {
  const one = (name: string, value: number) => ({ name: `samples_sink/${name}`, value });
  const byNs = (name: string, values: Counts) =>
    Object.entries(values).map(([namespace, value]) => ({
      ...one(name, value),
      tags: { namespace },
    }));
  return [
    one('submitted_spans', counts.submittedSpans),
    one('submitted_samples', counts.submittedSamples),
    one('overflow_spans', counts.overflowSpans),
    one('overflow_samples', counts.overflowSamples),
    ...byNs('submitted_samples_by_ns', counts.submittedSamplesByNs),
    one('retained_spans', counts.retainedSpans),
    one('retained_samples', counts.retainedSamples),
    ...byNs('retained_samples_by_ns', counts.retainedSamplesByNs),
    one('request/dropped_samples', counts.requestDroppedSamples),
    one('request/dropped_spans', counts.requestDroppedSpans),
    one('request/attempts', counts.requestAttempts),
    one('request/latency', latencyMs),
    one('submitted_set_observations', counts.setObservations),
    ...byNs('submitted_set_observations_by_ns', counts.setObservationsByNs),
    one('request/dropped_set_observations', counts.requestDroppedSetObservations),
  ];
}

/**
 * Writes into the given record. A namespace seen for the first time starts from 0, as adding to
 * undefined would give NaN.
 */
function increment(counts: Counts, namespace: string, by: number): void {
  counts[namespace] = (counts[namespace] ?? 0) + by;
}
