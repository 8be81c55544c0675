import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { surveyQuestions } from '#services/onboarding-surveys/survey-questions.ts';
import { readTeamInfo } from './read-team-info.ts';

const logger = tagged('kqz-team-info');

export function startKqzTeamInfoService() {
  return provide(
    'kqz-team-info',
    {
      /** What one of the questions to the cloud doesn't bring is empty. */
      async getTeamInfo() {
        const [account, logo, surveys] = await Promise.all([
          getp('vesk-auth').getCurrentAccount(),
          getp('hvk-api').callApiV2('brandingGetTeamLogoUrl', {}).catch(logFailure),
          Promise.all(Object.keys(surveyQuestions).flatMap(fetchAnswers)),
        ]);
        return readTeamInfo({
          team_name: account?.team?.name,
          team_logo: logo?.team_logo_url,
          survey_answers: surveys.filter(({ survey_answers }) => survey_answers.length > 0),
        });
      },
    },
    { dependencies: ['vesk-auth', 'hvk-api'] },
  );
}

/** The user's own answers, and those that somebody gave for the team. */
function fetchAnswers(survey_id: string) {
  return [false, true].map(async (is_team_survey) => {
    const answer = await getp('hvk-api')
      .callApiV2('veskGrowthGetOnboardingSurveyResponses', {
        survey_id,
        is_team_survey,
        survey_questions: [],
      })
      .catch(logFailure);
    return { survey_id, is_team_survey, survey_answers: answer?.survey_answers ?? [] };
  });
}

function logFailure(error: unknown): undefined {
  logger.warnRemoteNoPii('Something about the team is missing', error);
}
