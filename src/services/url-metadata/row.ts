import type { ServiceRow } from '../start-row.ts';
import { startUrlMetadataService } from './start-url-metadata-service.ts';

export const urlMetadataRow: ServiceRow = {
  service: 'url-metadata',
  level: 'nonFatal',
  start: ({ database }) => startUrlMetadataService(database('url-metadata')),
};
