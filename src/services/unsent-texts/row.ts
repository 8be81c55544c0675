/*
 * Tells how the service is started: with a store of its own, as `nonFatal`.
 */
import type { ServiceRow } from '../start-row.ts';
import { startUnsentTextsService } from './start-unsent-texts-service.ts';

export const unsentTextsRow: ServiceRow = {
  service: 'unsent-texts',
  level: 'nonFatal',
  start: ({ database }) => startUnsentTextsService(database('unsent-texts')),
};
