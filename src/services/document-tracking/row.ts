/*
 * Starts document tracking on the `tracked-documents` namespace of the database that is handed to
 * it.
 */
import type { ServiceRow } from '../start-row.ts';
import { startDocumentTrackingService } from './start-document-tracking-service.ts';

export const documentTrackingRow: ServiceRow = {
  service: 'document-tracking',
  level: 'nonFatal',
  start: ({ database }) => startDocumentTrackingService(database('tracked-documents')),
};
