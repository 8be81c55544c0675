/*
 * Tells how the checklist service is started: after 'audit-logging', and without its failure being
 * fatal.
 */
import type { ServiceRow } from '../start-row.ts';
import { startContinuousOnboardingService } from './start-continuous-onboarding-service.ts';

export const continuousOnboardingRow: ServiceRow = {
  service: 'continuous-onboarding',
  level: 'nonFatal',
  needs: 'audit-logging',
  start: startContinuousOnboardingService,
};
