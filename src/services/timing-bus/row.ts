/*
 * Starts the timing bus at the logOnly level and passes it the environment.
 */
import type { ServiceRow } from '../start-row.ts';
import { startTimingBusService } from './start-timing-bus-service.ts';

export const timingBusRow: ServiceRow = {
  service: 'pelloc-timing-bus',
  level: 'logOnly',
  start: ({ environment }) => startTimingBusService(environment),
};
