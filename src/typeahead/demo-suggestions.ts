/*
 * Builds up to three demo rows for the start page and merges them with the ordinary rows. Creation
 * drops what the user has seen or asked; merging then decides the order and cuts the list to the
 * total from the result caps. Once there is a query, or in another mode, the ordinary rows pass
 * through untouched.
 */
import { t } from '#i18n/i18n.ts';
import {
  type Mode,
  makeTypeaheadResult,
  type SectionId,
  type TypeaheadConfig,
  type TypeaheadResult,
  type UnscoredResult,
} from './model.ts';
import { getTypeaheadResultCaps } from './result-caps.ts';
import { emptyScoringComponents } from './scoring/score-result.ts';

export interface DemoSuggestionsState {
  /** A question that was made for the user, if there is one. */
  prompt?: string | undefined;
  /**
   * Ids of demo rows, compared with each row's uuid.
   */
  seenOmniboxDemoSuggestions?: readonly string[] | undefined;
  /**
   * Despite the name, texts of questions are compared with these, not titles.
   */
  usedDemoSuggestionTitles?: readonly string[] | undefined;
}

/**
 * The seen list holds these ids, so a changed id would bring its row back to users who have seen
 * it.
 */
const first = 'demo-suggestion-1';
const second = 'demo-suggestion-2';
const third = 'demo-suggestion-3';

/** What new users may try on their start page, without what they have tried. */
export function createDemoSuggestions({
  prompt,
  seenOmniboxDemoSuggestions: seen = [],
  usedDemoSuggestionTitles: used = [],
}: DemoSuggestionsState): TypeaheadResult[] {
  // The question and the apps row share the first id, so having seen either hides both.
  const rows: UnscoredResult[] = [
    prompt
      ? makeTypeaheadResult('answer-suggestion')(first, { uuid: first, text: prompt })
      : makeTypeaheadResult('add-apps')(first, {
          uuid: first,
          title: t('omnibox_demo_browse_apps'),
          subtitle: '',
        }),
    makeTypeaheadResult('draft-from-template')(second, {
      uuid: second,
      templateId: 'marketing_blog_post',
      title: t('omnibox_demo_suggestion2'),
      customRenderOverride: { title: t('omnibox_demo_draft_blog_post'), subtitle: '' },
    }),
    makeTypeaheadResult('organize-user-query')(third, { uuid: third, query: '' }),
  ];
  const sectionId: SectionId = seen.length > 0 ? 'keep-exploring' : 'get-started';
  // Scores are given before filtering, so a row keeps its own: the third has 98 even when it is
  // the only one left.
  return rows
    .map((row, place) => ({
      ...row,
      sectionId,
      pipelineUuid: `demo-pipeline-${place + 1}`,
      score: 100 - place,
      scoringNotes: { pinned: true, scoringComponents: emptyScoringComponents() },
      sectionScore: 0,
    }))
    .filter((row) => {
      const isAsked = row.type === 'answer-suggestion' && used.includes(row.result.text);
      return !seen.includes(row.uuid) && !isAsked;
    });
}

/** Puts them among the rows that are shown before anything is typed. */
export function mergeDemoSuggestions(
  query: string,
  demoRows: readonly TypeaheadResult[],
  rows: readonly TypeaheadResult[],
  mode: Mode,
  config: TypeaheadConfig,
): readonly TypeaheadResult[] {
  if (query || mode !== 'default') return rows;
  const [total] = getTypeaheadResultCaps('', 'default', config);
  if (!config.isZeroStateSuggestionCapEnabled) return [...demoRows, ...rows].slice(0, total);
  const isQuestion = ({ type }: TypeaheadResult) => type === 'answer-suggestion';
  // Questions from the ordinary rows go first so that the cut spares them, and a demo question is
  // left out.
  return [
    ...rows.filter(isQuestion),
    ...demoRows.filter((row) => !isQuestion(row)),
    ...rows.filter((row) => !isQuestion(row)),
  ].slice(0, total);
}
