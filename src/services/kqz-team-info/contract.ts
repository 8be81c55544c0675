import type { SurveyAnswer } from '#services/onboarding-surveys/contract.ts';

/** What a page that holds our interface shows of the user's team. */
export interface KqzTeamInfo {
  teamName: string;
  /** Address of a picture. */
  teamLogo: string;
  surveyAnswers: KqzSurveyAnswers[];
}

export interface KqzSurveyAnswers {
  /** The survey's id, if its name is a number. */
  surveyId?: number;
  /** Answered for the whole team, by one of them. */
  isTeamSurvey: boolean;
  surveyAnswers: SurveyAnswer[];
}

export interface KqzTeamInfoService {
  getTeamInfo(): Promise<KqzTeamInfo>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'kqz-team-info': KqzTeamInfoService;
  }
}
