import type { MetricTags } from './metric-record.ts';

/** Records what happens in one area of the application. Nothing of it waits or fails. */
export interface Metrics {
  /** Stays on this machine, for the developers' metrics view. */
  recordCountLocal(name: string, n?: number): void;
  /** Goes to the cloud: neither name nor tags may hold personal data. */
  recordCountRemote(name: string, n?: number, tags?: MetricTags): void;
  /** Without a value: milliseconds since the process or page started. */
  recordStatLocal(name: string, value?: number): void;
  recordStatRemote(name: string, value?: number, tags?: MetricTags): void;
}

/** `tags` go with every remote record; those of a call count before them. */
export function createMetrics(_namespace: string, _tags?: MetricTags): Metrics {
  return {
    recordCountLocal() {},
    recordCountRemote() {},
    recordStatLocal() {},
    recordStatRemote() {},
  };
}

/** Hands over what waits, without waiting for the answers. */
export async function flushMetrics(): Promise<void> {}
