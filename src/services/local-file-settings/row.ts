/*
 * Tells how the service is started: as non-fatal, with the user's folders looked up from the host
 * at that moment.
 */
import { findUserFolders } from '#services/native/row.ts';
import type { ServiceRow } from '../start-row.ts';
import { startLocalFileSettingsService } from './start-local-file-settings-service.ts';

export const localFileSettingsRow: ServiceRow = {
  service: 'local-file-settings',
  level: 'nonFatal',
  needs: 'pelloc-folder-picker',
  start: ({ host }) => startLocalFileSettingsService(findUserFolders(host)),
};
