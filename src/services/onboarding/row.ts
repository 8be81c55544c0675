/*
 * Describes how the onboarding service is started, with its values in a record namespace and its
 * stacks state in a separate large store.
 */
import { getp } from '#mesh/services.ts';
import { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import type { ServiceRow } from '../start-row.ts';
import { startOnboardingService } from './start-onboarding-service.ts';

export const onboardingRow: ServiceRow = {
  service: 'onboarding',
  level: 'nonFatal',
  needs: 'audit-logging',
  // The audit service is looked up when this runs, not when the row is defined.
  start: ({ database, environment, records }) =>
    startOnboardingService({
      surface: environment.surface,
      experience: environment.veskExperience,
      values: records.namespace('onboarding'),
      stacks: new LargeKvStore(database('stacks-onboarding')),
      audit: getp('audit-logging'),
    }),
};
