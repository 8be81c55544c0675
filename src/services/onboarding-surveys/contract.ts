export interface SurveyAnswer {
  surveyQuestionId: string;
  surveyAnswer: string;
}

export interface SurveyQuestion {
  surveyQuestionId: string;
  /** Key of its text in the message catalog. */
  textKey: string;
}

/** What new users tell of their work. */
export interface OnboardingSurveysService {
  /** True when the cloud has taken the answers. */
  submitOnboardingSurvey(
    surveyId: string,
    answers: SurveyAnswer[],
    isTeamSurvey: boolean,
  ): Promise<boolean>;
  getOnboardingSurveyResponse(
    surveyId: string,
    questions: unknown[],
    isTeamSurvey: boolean,
  ): Promise<SurveyAnswer[] | undefined>;
  getOnboardingSurveyQuestions(surveyId: string): Promise<readonly SurveyQuestion[] | undefined>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'onboarding-surveys': OnboardingSurveysService;
  }
}
