/*
 * Declares a table of cloud calls, keyed by route name. A typed entry gives `route` the request
 * type and, where one is declared, the answer type, along with the kind of sign-in and the scope.
 * No entry passes a reader, so the shapes of the answers are stated here as types and nothing
 * more.
 */
import { route, routeWithoutArgument } from '#api/route.ts';

/**
 * `as const` keeps the auth and the scope as literal types; otherwise both would widen to string.
 */
const readVesk = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const writeVesk = { auth: 'user', scope: 'vesk/private:data.write' } as const;
const writeAccount = { auth: 'user', scope: 'private:account_info.write' } as const;

interface SurveyAnswer {
  survey_question_id: string;
  survey_answer: unknown;
}

interface Milestones {
  milestones: string[];
}

/** First steps: checklists, surveys, inviting others. */
export const onboardingRoutes = {
  'continuous_onboarding/milestone/set_complete': route<Milestones>(writeAccount),
  'continuous_onboarding/milestone/set_incomplete': route<Milestones>(writeAccount),
  'growth/get_continuous_onboarding': route<
    { surface: string; show_modules_completed_before_seen: boolean },
    {
      progression: {
        /** In display order; some may be missing from the map. */
        module_ids?: string[];
        /**
         * A lookup by id is typed as if the module were there, unless the compiler checks indexed
         * access, so test the result for undefined.
         */
        module_map?: Record<string, OnboardingModule>;
      };
    }
  >({ auth: 'user', scope: 'private:account_info.read' }),
  'vesk_growth/get_onboarding_survey_responses': route<
    { survey_id: string; survey_questions: unknown[]; is_team_survey: boolean },
    { survey_answers: SurveyAnswer[] }
  >(readVesk),
  'vesk_growth/mark_qib_onboarding_complete': route<{ onboarding_variant: string }>(writeVesk),
  /** E-mails the user a link by which they go on at a computer. */
  'vesk_growth/send_desktop_handoff_email': routeWithoutArgument(writeVesk),
  'vesk_growth/submit_onboarding_survey': route<
    { is_team_survey: boolean; survey_id: string; survey_answers: SurveyAnswer[] },
    { success: boolean }
  >(writeVesk),
  'vesk_growth/team_invites/invite_users': route(writeVesk),
};

export interface OnboardingModule {
  module_id?: string;
  milestone_keys?: string[];
  completed_module_goals?: boolean;
  /** Seconds since the epoch. */
  completed_module_goals_time?: number;
}
