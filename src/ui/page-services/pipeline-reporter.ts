/*
 * Sends measurements of the event pipeline to the remote metrics, under the namespace and name
 * that each caller gives. A stat goes out at once, while counters and timers hold their state in a
 * closure until record is called.
 */
import type { PipelineReporter } from '#analytics/events/pipeline-metrics.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';

/** Measures the way of the events with the metrics that all processes share. */
export const pipelineReporter: PipelineReporter = {
  createStats: ({ ns, name }, tags) => ({
    record: (value) => createMetrics(ns).recordStatRemote(name, value, tags),
  }),
  createCounter({ ns, name }, tags) {
    let count = 0;
    return {
      increment(by = 1) {
        count += by;
      },
      record() {
        createMetrics(ns).recordCountRemote(name, count, tags);
        // Each record sends only what was added since the one before.
        count = 0;
      },
    };
  },
  createTimer({ ns, name }, tags) {
    const startedAt = performance.now();
    return {
      // The clock isn't reset: a second record again measures from the creation.
      record: () => createMetrics(ns).recordStatRemote(name, performance.now() - startedAt, tags),
    };
  },
};
