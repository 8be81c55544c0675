/*
 * Pairs the people service's name with its start function and level.
 */
import type { ServiceRow } from '../start-row.ts';
import { startPeopleService } from './start-people-service.ts';

export const peopleRow: ServiceRow = {
  service: 'people',
  level: 'nonFatal',
  start: startPeopleService,
};
