import type { ServiceRow } from '../start-row.ts';
import { startLocalSearchService } from './start-local-search-service.ts';

export const localSearchRow: ServiceRow = {
  service: 'pelloc-local-search',
  level: 'nonFatal',
  // Not among the small records: all of them are written whenever one changes.
  start: ({ database }) => startLocalSearchService(database('localSearchIndex')),
};
