/*
 * Turns the stored spans of one namespace into a scope that is ready for sending. Spans are
 * grouped twice: by their tags into descendants, then by type and metric name into metrics.
 */
import type { Tags } from './metric-names.ts';
import { formatTags, type MetricEntry, toText } from './record-request.ts';
import type { StoredSpan, WaitingScope } from './span-store.ts';

/** Puts spans of one namespace together: samples of the same metric and tags become one list. */
export function buildScope(
  namespace: string,
  spans: readonly StoredSpan[],
  tags: Tags,
  now: number,
): WaitingScope {
  // Sorting makes the order of tags irrelevant: {a: '1', b: '2'} and {b: '2', a: '1'} get the same
  // key.
  const groups = Map.groupBy(spans, (span) => JSON.stringify(Object.entries(span.tags).sort()));
  return {
    scope: {
      metric_namespace: namespace,
      timestamp_sec: now,
      tags: formatTags(tags),
      descendants: [...groups.values()].map((group) => ({
        tags: formatTags(group[0]?.tags ?? {}),
        metrics: toMetrics(group),
      })),
    },
    spans: spans.filter(({ type }) => type === 'histogram').length,
  };
}

function toMetrics(spans: readonly StoredSpan[]): MetricEntry[] {
  // The type belongs to the key because a set and a histogram of the same name need different data
  // tags.
  const groups = Map.groupBy(spans, ({ type, metricName }) => `${type} ${metricName}`);
  return [...groups.values()].flatMap((group) => {
    const [first] = group;
    if (!first) return [];
    const samples = group.flatMap((span) => span.samples);
    const tag = first.type === 'set' ? 'set_data' : 'numerical_data';
    return [{ name: toText(first.metricName), data: { '.tag': tag, samples } }];
  });
}
