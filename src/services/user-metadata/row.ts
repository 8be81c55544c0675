import { getp } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';
import { startUserMetadataService } from './start-user-metadata-service.ts';

export const userMetadataRow: ServiceRow = {
  service: 'user-metadata',
  level: 'nonFatal',
  start: () => startUserMetadataService(getp('hvk-api')),
};
