import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';

export const log = tagged('search-service');
export const metrics = createMetrics('search-service');

/** Records how many milliseconds the function takes, also when it throws. */
export function measureLatencySync<Value>(name: string, run: () => Value): Value {
  const start = performance.now();
  try {
    return run();
  } finally {
    metrics.recordStatRemote(name, performance.now() - start);
  }
}
