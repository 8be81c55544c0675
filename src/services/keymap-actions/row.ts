import { getp } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';
import { startKeymapActionsService } from './start-keymap-actions-service.ts';

export const keymapActionsRow: ServiceRow = {
  service: 'keymap-actions',
  level: 'nonFatal',
  /** Editing is the pages' own business here: the browser below them knows how. */
  start: () =>
    startKeymapActionsService({
      checkForUpdates: () => getp('pelloc-auto-updater').manualCheckForUpdates(),
    }),
};
