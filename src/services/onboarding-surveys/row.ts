import type { ServiceRow } from '../start-row.ts';
import { startOnboardingSurveysService } from './start-onboarding-surveys-service.ts';

export const onboardingSurveysRow: ServiceRow = {
  service: 'onboarding-surveys',
  level: 'nonFatal',
  needs: 'audit-logging',
  start: startOnboardingSurveysService,
};
