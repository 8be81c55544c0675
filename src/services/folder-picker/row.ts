/*
 * Starts the folder picker with the host's dialogs and doesn't count its failure as fatal.
 */
import type { ServiceRow } from '../start-row.ts';
import { startFolderPickerService } from './start-folder-picker-service.ts';

export const folderPickerRow: ServiceRow = {
  service: 'pelloc-folder-picker',
  level: 'nonFatal',
  start: ({ host }) => startFolderPickerService(host),
};
