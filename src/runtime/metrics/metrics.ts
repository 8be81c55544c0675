import { getp } from '#mesh/services.ts';
import { batchedIntervalFunc } from '#runtime/batched-interval.ts';
import type { DisplayStat, MetricRecord, MetricTags } from './metric-record.ts';
import { assertMetricTags } from './metric-tags.ts';

/** Records what happens in one area of the application. Nothing waits for the metrics service. */
export interface Metrics {
  /** Stays on this machine, for the developers' metrics view. */
  recordCountLocal(name: string, n?: number): void;
  /** Goes to the cloud: neither name nor tags may hold personal data. */
  recordCountRemote(name: string, n?: number, tags?: MetricTags): void;
  /** Without a value: milliseconds since the process or page started. */
  recordStatLocal(name: string, value?: number): void;
  recordStatRemote(name: string, value?: number, tags?: MetricTags): void;
}

/** Longest time that a record waits before it leaves this process. */
const BATCH_INTERVAL_MS = 1000;

const service = getp('operational-metrics');
// Lost batches stay lost: metrics are not worth the memory.
const addCounter = batchedIntervalFunc<MetricRecord>((records) => {
  service.countersBatch(records).catch(() => {});
}, BATCH_INTERVAL_MS);
const addStat = batchedIntervalFunc<MetricRecord>((records) => {
  service.statsBatch(records).catch(() => {});
}, BATCH_INTERVAL_MS);
const addDisplayStat = batchedIntervalFunc<DisplayStat>((stats) => {
  service.batchAddDisplayStat(stats).catch(() => {});
}, BATCH_INTERVAL_MS);

/** `baseTags` go with every remote record; the tags of a call count before them. */
export function createMetrics(namespace: string, baseTags?: MetricTags): Metrics {
  const toRecord = (name: string, value: number, callTags?: MetricTags): MetricRecord => {
    const metric = { ns: namespace, name: sanitizeMetricName(name) };
    const tags = baseTags || callTags ? { ...baseTags, ...callTags } : undefined;
    assertMetricTags(`${metric.ns}/${metric.name}`, tags);
    return { metric, value, ...(tags && { tags }) };
  };
  return {
    recordCountLocal(name, n = 1) {
      addDisplayStat({ metricName: `${namespace}/${name}`, valueMs: n, isRemote: false });
    },
    recordCountRemote(name, n = 1, tags) {
      addCounter(toRecord(name, n, tags));
    },
    recordStatLocal(name, value = performance.now()) {
      addDisplayStat({ metricName: `${namespace}/${name}`, valueMs: value });
    },
    recordStatRemote(name, value = performance.now(), tags) {
      addStat(toRecord(name, value, tags));
    },
  };
}

/** Hands over what waits, without waiting for the answers. */
export async function flushMetrics(): Promise<void> {
  addCounter(undefined, true);
  addStat(undefined, true);
  addDisplayStat(undefined, true);
}

/** The metrics of the cloud take only these characters. */
function sanitizeMetricName(name: string): string {
  return name.replace(/[^A-Za-z0-9./_-]+/g, '_').replace(/_+/g, '_');
}
