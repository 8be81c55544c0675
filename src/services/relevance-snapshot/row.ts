/*
 * Describes how the service is started, with a storage namespace of its own from the database.
 */
import type { ServiceRow } from '../start-row.ts';
import { startRelevanceSnapshotService } from './start-relevance-snapshot-service.ts';

export const relevanceSnapshotRow: ServiceRow = {
  service: 'relevance-snapshot',
  level: 'logOnly',
  start: ({ database }) => startRelevanceSnapshotService(database('relevance-snapshot')),
};
