import type { KqzTeamInfo } from './contract.ts';

/** The team as the cloud writes it. */
export interface TeamInfoRecord {
  team_name?: string | undefined;
  team_logo?: string | undefined;
  survey_answers?: readonly {
    survey_id?: string;
    is_team_survey?: boolean;
    survey_answers?: readonly { survey_question_id?: string; survey_answer?: unknown }[];
  }[];
}

export function readTeamInfo(record: TeamInfoRecord): KqzTeamInfo {
  return {
    teamName: record.team_name ?? '',
    teamLogo: record.team_logo ?? '',
    surveyAnswers: (record.survey_answers ?? []).map((survey) => {
      const surveyId = Number.parseInt(survey.survey_id ?? '', 10);
      return {
        ...(Number.isNaN(surveyId) ? {} : { surveyId }),
        isTeamSurvey: survey.is_team_survey ?? false,
        surveyAnswers: (survey.survey_answers ?? []).map((answer) => ({
          surveyQuestionId: answer.survey_question_id ?? '',
          surveyAnswer: String(answer.survey_answer ?? ''),
        })),
      };
    }),
  };
}
