/*
 * Starts the query cache as a `nonFatal` service on the store named `query-cache`.
 */
import type { ServiceRow } from '../start-row.ts';
import { startQueryCacheService } from './start-query-cache-service.ts';

export const queryCacheRow: ServiceRow = {
  service: 'query-cache',
  level: 'nonFatal',
  start: ({ database }) => startQueryCacheService(database('query-cache')),
};
