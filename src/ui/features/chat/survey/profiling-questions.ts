/*
 * Defines the profiling questions as plain data: an id, how many answers are allowed, whose answer
 * it is and the possible values. Values are what gets stored and don't depend on the language,
 * while labels are getters that translate whenever they are read.
 */
import { t } from '#i18n/i18n.ts';

export interface ProfilingQuestion {
  questionId: string;
  /** 0 for a single answer, 1 for one or several. */
  questionType: 0 | 1;
  /** In the user's language at that moment, like the labels of the answers. */
  readonly label: string;
  /** The whole team has one answer. */
  isTeamBased: boolean;
  questionValues: readonly { readonly label: string; value: string }[];
}

const kindsOfWork = [
  'business_owner',
  'creative',
  'finance',
  'engineering',
  'information_technology',
  'human_resources',
  'operations',
  'marketing',
  'product',
  'product_design',
  'sales',
] as const;

export const KIND_OF_WORK_V1: ProfilingQuestion = {
  questionId: 'kind_of_work_v1',
  questionType: 1,
  // A plain property would be translated once, when the module loads, and keep that language for
  // good.
  get label() {
    return t('self_serve_profiling_kind_of_work_question');
  },
  isTeamBased: false,
  questionValues: [
    ...kindsOfWork.map((value) => ({
      value,
      get label() {
        return t(`self_serve_profiling_kind_of_work_answer_${value}`);
      },
    })),
    {
      value: 'other',
      // Listed apart from the kinds of work because its label has a key of its own outside their
      // pattern.
      get label() {
        return t('self_serve_profiling_other_answer');
      },
    },
  ],
};

/**
 * First and last number of each range. The stored value and the label both come from the pair: [2,
 * 19] is stored as `2-19`, and its label gets 2 and 19 as parameters. Changing a number here
 * therefore changes the stored value too.
 */
const sizes = [
  [2, 19],
  [20, 99],
  [100, 249],
  [250, 1000],
] as const;

export const COMPANY_SIZE_V1: ProfilingQuestion = {
  questionId: 'company_size_v1',
  questionType: 0,
  get label() {
    return t('self_serve_profiling_company_size_question');
  },
  isTeamBased: true,
  questionValues: [
    {
      value: 'Just me',
      get label() {
        return t('self_serve_profiling_just_me');
      },
    },
    ...sizes.map(([start, end]) => ({
      value: `${start}-${end}`,
      get label() {
        return t('self_serve_profiling_number_range', { start, end });
      },
    })),
    {
      value: '1000+',
      get label() {
        return t('self_serve_profiling_number_range_over_1000');
      },
    },
  ],
};
