/*
 * Describes how to start the sessions service, which keeps its records in a namespace of its own.
 */
import type { ServiceRow } from '../start-row.ts';
import { startSessionsService } from './start-sessions-service.ts';

export const sessionsRow: ServiceRow = {
  service: 'sessions',
  level: 'nonFatal',
  start: ({ records }) => startSessionsService(records.namespace('sessions')),
};
