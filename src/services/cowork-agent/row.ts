/*
 * Tells how the cowork agent service is started, with the level nonFatal.
 */
import type { ServiceRow } from '../start-row.ts';
import { startCoworkAgentService } from './start-cowork-agent-service.ts';

export const coworkAgentRow: ServiceRow = {
  service: 'cowork-agent',
  level: 'nonFatal',
  start: startCoworkAgentService,
};
