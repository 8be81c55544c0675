import { isAutomationMode } from '#runtime/automation-mode.ts';
import { isDevelopmentRun } from '#runtime/environment.ts';
import type { MetricTags } from './metric-record.ts';

/** An empty tag is a mistake of the caller: developers learn of it at once, users never. */
export function assertMetricTags(metricName: string, tags: MetricTags | undefined): void {
  if (!tags || !isDevelopmentRun() || isAutomationMode()) return;
  for (const [key, value] of Object.entries(tags)) {
    if (value == null || value === '' || Number.isNaN(value)) {
      throw new Error(`Invalid empty tag sent for metric ${metricName} (tag: ${key})`);
    }
  }
}
