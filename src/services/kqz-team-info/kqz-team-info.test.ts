import { expect, test } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { readTeamInfo } from './read-team-info.ts';
import { startKqzTeamInfoService } from './start-kqz-team-info-service.ts';

test('surveys are known by their numbers, and nothing is missing from what is read', () => {
  expect(
    readTeamInfo({
      survey_answers: [{ survey_id: '12', survey_answers: [{ survey_question_id: 'size' }] }, {}],
    }),
  ).toEqual({
    teamName: '',
    teamLogo: '',
    surveyAnswers: [
      {
        surveyId: 12,
        isTeamSurvey: false,
        surveyAnswers: [{ surveyQuestionId: 'size', surveyAnswer: '' }],
      },
      { isTeamSurvey: false, surveyAnswers: [] },
    ],
  });
});

test('tells of the team what the cloud answers', async () => {
  const others = startTestProcess();
  others.provide('vesk-auth', {
    getCurrentAccount: async () => ({ account_id: 'a', team: { name: 'Harbour' } }),
  });
  const callApiV2 = async (route: string, argument: { is_team_survey?: boolean }) => {
    if (route === 'brandingGetTeamLogoUrl') throw new Error('offline');
    const answers = [{ survey_question_id: 'industry', survey_answer: 'boats' }];
    return { survey_answers: argument.is_team_survey ? answers : [] };
  };
  others.provide('hvk-api', { callApiV2: callApiV2 as never });
  await startService('kqz-team-info', startKqzTeamInfoService, 'nonFatal');

  expect(await getp('kqz-team-info').getTeamInfo()).toEqual({
    teamName: 'Harbour',
    teamLogo: '',
    surveyAnswers: [
      {
        isTeamSurvey: true,
        surveyAnswers: [{ surveyQuestionId: 'industry', surveyAnswer: 'boats' }],
      },
    ],
  });
});
