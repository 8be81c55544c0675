import type { ServiceRow } from '../start-row.ts';
import { startComposeService } from './start-compose-service.ts';

export const composeRow: ServiceRow = {
  service: 'compose',
  level: 'nonFatal',
  start: ({ database }) =>
    startComposeService({
      sessions: database('compose-sessions'),
      voices: database('compose-voices'),
      templates: database('assist-templates'),
      actions: database('assist-actions'),
    }),
};
