/*
 * Keeps each user's progress through the first steps, and the answers to surveys. Only milestones
 * are stored, with the time when they were reached; whether a module is complete is worked out
 * from them and the table of modules on each read, so the two can't disagree. Survey answers
 * belong to a user or a team, and are found again only by asking with the same choice.
 */
import { createHash } from 'node:crypto';
import type { SurveyAttributes } from '#api/routes/connectors.ts';
import type { OnboardingModule } from '#api/routes/onboarding.ts';
import { checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { CloudUser } from '../sample-team.ts';
import type { Records } from '../store/records.ts';

/** In display order. A module is complete when all of its milestones are. */
const modules: Readonly<Record<string, readonly string[]>> = {
  connect_apps: ['connected_app'],
  ask_question: ['asked_question'],
  draft_with_vesk: ['drafted_document'],
  create_stack: ['created_stack'],
  download_desktop: ['opened_desktop'],
  enable_extension: ['enabled_extension'],
};

/** First steps: the checklist and the surveys. */
export const onboarding: CloudPart = {
  routes: {
    // The list of ids carries the order and the map the contents. Both come from the same table,
    // so each id has its entry.
    growthGetContinuousOnboarding: (_, context) => {
      const milestones = milestonesOf(context);
      return {
        progression: {
          module_ids: Object.keys(modules),
          module_map: Object.fromEntries(
            Object.entries(modules).map(([id, keys]) => [id, readModule(id, keys, milestones)]),
          ),
        },
      };
    },

    continuousOnboardingMilestoneSetComplete: ({ milestones }, context) => {
      const records = milestonesOf(context);
      // The whole list is checked before the first write, so a wrong entry doesn't leave half of
      // the milestones set.
      for (const milestone of checkTexts(milestones)) {
        // The first time counts.
        if (!records.get(milestone)) records.put(milestone, Math.floor(Date.now() / 1000));
      }
      return {};
    },

    // The time is forgotten too, so completing the milestone again later counts as the first time.
    continuousOnboardingMilestoneSetIncomplete: ({ milestones }, context) => {
      const records = milestonesOf(context);
      for (const milestone of checkTexts(milestones)) records.delete(milestone);
      return {};
    },

    veskGrowthMarkQibOnboardingComplete: ({ onboarding_variant }, { store, user }) => {
      store.records('onboarding-variant', user.accountId).put('completed', onboarding_variant);
      return {};
    },

    veskGrowthSubmitOnboardingSurvey: ({ survey_id, survey_answers, is_team_survey }, context) => {
      checkArgument(typeof survey_id === 'string', 'survey_id must be a text');
      checkArgument(Array.isArray(survey_answers), 'survey_answers must be a list');
      // The survey's id is the key: answering again replaces the earlier answers.
      surveysOf(is_team_survey, context).put(survey_id, survey_answers);
      return { success: true };
    },

    // A survey without stored answers gives an empty list, not an error.
    veskGrowthGetOnboardingSurveyResponses: ({ survey_id, is_team_survey }, context) => ({
      survey_answers: surveysOf(is_team_survey, context).get(String(survey_id))?.value ?? [],
    }),

    // The digest depends on the account alone, so a user keeps the same id from one call to the
    // next.
    userSurveyGetUserAttributes: (_, { user }) => ({
      // Doesn't tell the survey's makers who it is.
      user_survey_id: createHash('sha256').update(`survey ${user.accountId}`).digest('hex'),
    }),
    jvqeGetSurveyAttributeList: (_, { user }) => ({ survey_attribute_list: attributesOf(user) }),
    jvqeGetSprigAttributeList: (_, { user }) => ({ sprig_attribute_list: attributesOf(user) }),
  },
};

/** Seconds since the epoch, by milestone. */
function milestonesOf({ store, user }: RequestContext): Records<number> {
  return store.records('milestone', user.accountId);
}

/**
 * The module's time is that of its latest milestone: reached at 100 and 160, it was completed at
 * 160. If one of the two is missing, it is incomplete and has no time at all.
 */
function readModule(
  id: string,
  keys: readonly string[],
  milestones: Records<number>,
): OnboardingModule {
  const times = keys.map((key) => milestones.get(key)?.value);
  const known = times.filter((time) => time !== undefined);
  // Every module needs at least one milestone. With none, both lengths would be 0, the module
  // complete and its time `Math.max()` of nothing, -Infinity.
  const isComplete = known.length === times.length;
  return {
    module_id: id,
    milestone_keys: [...keys],
    completed_module_goals: isComplete,
    ...(isComplete && { completed_module_goals_time: Math.max(...known) }),
  };
}

interface SurveyAnswer {
  survey_question_id: string;
  survey_answer: unknown;
}

/** What one member answers for the whole team, all of it sees. */
function surveysOf(isTeamSurvey: boolean, { store, user, team }: RequestContext) {
  // Users and teams share the record kind and are told apart by the owner's id alone.
  return store.records<SurveyAnswer[]>('survey', isTeamSurvey ? team.id : user.accountId);
}

function attributesOf({ country, isTeamAdmin }: CloudUser): SurveyAttributes {
  return {
    attributes: [
      { name: 'country', value: { value: { '.tag': 'string_value', string_value: country } } },
      { name: 'isTeamAdmin', value: { value: { '.tag': 'bool_value', bool_value: isTeamAdmin } } },
    ],
  };
}

/**
 * An empty list passes and changes nothing; a missing one is refused.
 */
function checkTexts(texts: unknown): string[] {
  checkArgument(
    Array.isArray(texts) && texts.every((text) => typeof text === 'string'),
    'milestones must be a list of texts',
  );
  return texts;
}
