/*
 * Says how three services are started from the host; platform-actions and result-actions share one
 * starter, and the second passes its own name so that it isn't started under the default.
 */
import type { ServiceRow } from '../start-row.ts';
import {
  startPellocUtilsService,
  startPlatformActionsService,
} from './start-platform-actions-service.ts';

export const pellocUtilsRow: ServiceRow = {
  service: 'pelloc-utils',
  level: 'nonFatal',
  start: ({ host }) => startPellocUtilsService(host),
};

export const platformActionsRow: ServiceRow = {
  service: 'platform-actions',
  level: 'nonFatal',
  start: ({ host }) => startPlatformActionsService(host),
};

export const resultActionsRow: ServiceRow = {
  service: 'result-actions',
  level: 'nonFatal',
  start: ({ host }) => startPlatformActionsService(host, 'result-actions'),
};
