/*
 * Starts the settings service on the `settings` namespace of the records, with the build's
 * `disableAutoUpdate` laid over whatever was stored.
 */
import { buildSettings } from '#runtime/build-settings.ts';
import type { ServiceRow } from '../start-row.ts';
import { startSettingsService } from './start-settings-service.ts';

export const settingsRow: ServiceRow = {
  service: 'settings',
  level: 'fatal',
  start: ({ records }) =>
    startSettingsService({
      store: records.namespace('settings'),
      overrides: { disableAutoUpdate: buildSettings.disableAutoUpdate },
    }),
};
