import type { SurveyQuestion } from './contract.ts';

const ask = (surveyQuestionId: string, textKey: string): SurveyQuestion => ({
  surveyQuestionId,
  textKey,
});

/** The questions of each survey, in their order. */
export const surveyQuestions: Readonly<Record<string, readonly SurveyQuestion[]>> = {
  self_serve_profiling: [
    ask('company_size', 'self_serve_profiling_company_size_question'),
    ask('industry', 'self_serve_profiling_industry_question'),
    ask('manage_access', 'self_serve_profiling_manage_access_question'),
    ask('jobs_to_be_done', 'self_serve_profiling_title_jobs_to_be_done_question'),
  ],
};
