/*
 * Starts the 'feedback' service at the nonFatal level and hands it just the surface out of the
 * environment.
 */
import type { ServiceRow } from '../start-row.ts';
import { startSurveyFeedbackService } from './start-survey-feedback-service.ts';

export const surveyFeedbackRow: ServiceRow = {
  service: 'feedback',
  level: 'nonFatal',
  start: ({ environment }) => startSurveyFeedbackService(environment.surface),
};
