/*
 * Describes the start of the cloud-docs service as a row whose failure is non-fatal.
 */
import type { ServiceRow } from '../start-row.ts';
import { startCloudDocsService } from './start-cloud-docs-service.ts';

export const cloudDocsRow: ServiceRow = {
  service: 'cloud-docs',
  level: 'nonFatal',
  start: startCloudDocsService,
};
