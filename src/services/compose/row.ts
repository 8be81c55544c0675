/*
 * Tells the starter of services how to open compose, with its five namespaces and the work left at
 * sign-out.
 */
import type { ServiceRow } from '../start-row.ts';
import { startComposeService } from './start-compose-service.ts';

export const composeRow: ServiceRow = {
  service: 'compose',
  level: 'nonFatal',
  // Data is found by these names; a changed one would open an empty namespace.
  start: ({ database, leftWork }) =>
    startComposeService(
      {
        sessions: database('compose-sessions'),
        draftVersions: database('compose-draft-versions'),
        voices: database('compose-voices'),
        templates: database('assist-templates'),
        actions: database('assist-actions'),
      },
      leftWork,
    ),
};
