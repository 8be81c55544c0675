/*
 * Starts the query suggestions as a `nonFatal` service on the store named `query-suggestions`.
 */
import type { ServiceRow } from '../start-row.ts';
import { startQuerySuggestionsService } from './start-query-suggestions-service.ts';

export const querySuggestionsRow: ServiceRow = {
  service: 'query-suggestions',
  level: 'nonFatal',
  start: ({ database }) => startQuerySuggestionsService(database('query-suggestions')),
};
