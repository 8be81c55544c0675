/*
 * Starts the flag service on a database of its own, wrapped as a LargeKvStore, and doesn't count
 * it as fatal.
 */
import { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import type { ServiceRow } from '../start-row.ts';
import { startExperimentationService } from './start-experimentation-service.ts';

export const experimentationRow: ServiceRow = {
  service: 'experimentation',
  level: 'nonFatal',
  start: ({ database, environment }) =>
    startExperimentationService(environment, new LargeKvStore(database('experimentation'))),
};
