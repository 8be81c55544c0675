/*
 * Starts the service on a store of its own, with the cloud client taken from the mesh at that
 * moment.
 */
import { getp } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';
import { startStackSuggestionsService } from './start-stack-suggestions-service.ts';

export const stackSuggestionsRow: ServiceRow = {
  service: 'stack-suggestions',
  level: 'nonFatal',
  start: ({ database }) =>
    startStackSuggestionsService(database('stack-suggestions'), getp('hvk-api')),
};
