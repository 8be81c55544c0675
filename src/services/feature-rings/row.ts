/*
 * Starts the feature ring service on its own storage namespace and counts its failure as fatal.
 */
import type { ServiceRow } from '../start-row.ts';
import { startFeatureRingSettingsService } from './start-feature-ring-settings-service.ts';

export const featureRingsRow: ServiceRow = {
  service: 'feature-ring-settings',
  level: 'fatal',
  start: ({ database }) => startFeatureRingSettingsService(database('feature-rings')),
};
