/*
 * Starts the updater on the folder that contains the application's path, the one that updates
 * replace.
 */
import { dirname } from 'node:path';
import type { ServiceRow } from '../start-row.ts';
import { startUpdaterService } from './start-updater-service.ts';

export const updaterRow: ServiceRow = {
  service: 'pelloc-auto-updater',
  level: 'logOnly',
  start: ({ host }) => startUpdaterService(host, dirname(host.app.appPath)),
};
