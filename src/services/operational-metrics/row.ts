/*
 * Describes how the service is started, taking just the metrics reporter from what the starter
 * passes.
 */
import type { ServiceRow } from '../start-row.ts';
import { startOperationalMetricsService } from './start-operational-metrics-service.ts';

export const operationalMetricsRow: ServiceRow = {
  service: 'operational-metrics',
  level: 'logOnly',
  start: ({ metricsReporter }) => startOperationalMetricsService(metricsReporter),
};
