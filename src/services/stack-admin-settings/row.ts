/*
 * Starts the service for the team's stack settings on its own database records and the cloud API,
 * and ties its repeated updates to the time in which somebody is signed in.
 */
import { getp } from '#mesh/services.ts';
import { whileSignedIn } from '#services/vesk-auth/while-signed-in.ts';
import type { ServiceRow } from '../start-row.ts';
import { startStackAdminSettingsService } from './start-stack-admin-settings-service.ts';

export const stackAdminSettingsRow: ServiceRow = {
  service: 'stack-admin-settings',
  level: 'nonFatal',
  start({ database }) {
    const records = database('stack-admin-service');
    const service = startStackAdminSettingsService(records, getp('hvk-api'));
    // Both methods are handed over without their object, so they must work without `this`.
    whileSignedIn({
      start: service.startUpdateStackAdminSettings,
      stop: service.cancelUpdateStackAdminSettings,
    });
  },
};
