import { getp, provide } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { surveyQuestions } from './survey-questions.ts';

const logger = tagged('service-onboarding-survey');

export function startOnboardingSurveysService() {
  const api = getp('hvk-api');
  return provide(
    'onboarding-surveys',
    {
      async submitOnboardingSurvey(surveyId, answers, isTeamSurvey) {
        try {
          const { success } = await api.callApiV2('veskGrowthSubmitOnboardingSurvey', {
            is_team_survey: isTeamSurvey,
            survey_id: surveyId,
            survey_answers: answers.map(({ surveyQuestionId, surveyAnswer }) => ({
              survey_question_id: surveyQuestionId,
              survey_answer: surveyAnswer,
            })),
          });
          return success === true;
        } catch (error) {
          report('submitOnboardingSurvey - Failed to submit onboarding survey', surveyId, error);
          return false;
        }
      },
      async getOnboardingSurveyResponse(surveyId, questions, isTeamSurvey) {
        try {
          const answer = await api.callApiV2('veskGrowthGetOnboardingSurveyResponses', {
            survey_id: surveyId,
            survey_questions: questions,
            is_team_survey: isTeamSurvey,
          });
          return answer.survey_answers?.map(({ survey_question_id, survey_answer }) => ({
            surveyQuestionId: survey_question_id,
            surveyAnswer: String(survey_answer ?? ''),
          }));
        } catch (error) {
          report(
            'getOnboardingSurveyResponse - Failed to fetch onboarding survey',
            surveyId,
            error,
          );
          return undefined;
        }
      },
      async getOnboardingSurveyQuestions(surveyId) {
        const questions = Object.hasOwn(surveyQuestions, surveyId)
          ? surveyQuestions[surveyId]
          : undefined;
        if (!questions) {
          report(
            'getOnboardingSurveyResponse - Failed to fetch static onboarding survey questions',
            surveyId,
          );
        }
        return questions;
      },
    },
    { dependencies: ['hvk-api'] },
  );
}

function report(failure: string, surveyId: string, error?: unknown): void {
  const message = `${failure}: "${surveyId}"`;
  logger.errorRemoteNoPii(message, error);
  if (hasCrashReporterClient()) crashReporterClient.captureMessage(message, 'error');
}
