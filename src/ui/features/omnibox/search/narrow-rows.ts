import { foldText } from '#typeahead/matching/folded-text.ts';
import { twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { TypeaheadConfig, TypeaheadResult } from '#typeahead/model.ts';
import { makeQueryRows } from '#typeahead/query-rows.ts';
import { rankRows } from '#typeahead/ranking/rank-rows.ts';
import { isLiveRow, isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { getTypeaheadResultCaps } from '#typeahead/result-caps.ts';
import { nameOfRow } from '#typeahead/row-rules.ts';
import { rescoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';
import { messageTextOf } from '#typeahead/scoring/title-match.ts';
import { hasOperatorPrefix, parseFilterInProgress } from '#typeahead/search-filters/operators.ts';
import { getTypeaheadSection } from '#typeahead/sections.ts';
import { retypeUrlShortcut } from '#typeahead/url-shortcuts/find-url-shortcuts.ts';
import type { TypeaheadQuery } from './typeahead-search.ts';

/**
 * What the service is likely to answer, as far as the present rows tell: those that fit the new query,
 * in the order that they will have. Shown until it has answered.
 */
export function narrowRows(
  rows: readonly TypeaheadResult[],
  { text, mode }: TypeaheadQuery,
  config: TypeaheadConfig,
): readonly TypeaheadResult[] {
  const query = text.trim();
  if (!query) return rows.filter((row) => !isQueryRow(row) || row.type === 'organize-user-query');
  if (query.startsWith('/')) {
    return rows.flatMap((row) => {
      const result = row.type === 'url-shortcut' && retypeUrlShortcut(row.result, query);
      return result ? { ...row, result } : [];
    });
  }
  const rescore = rescoreTypeaheadResult(query);
  const known = rows
    .filter((row) => !isQueryRow(row) && fits(row, query))
    .map((row) => ({ ...rescore(row), sectionId: sectionOf(row) }))
    // What the cloud finds comes later and joins the end.
    .map((row) => (row.type === 'search-result' ? { ...row, score: row.score - 1 } : row));
  const fitting = [...withQuery(rows, query, mode, config), ...known];
  return rankRows(fitting, {
    query,
    mode,
    config,
    caps: getTypeaheadResultCaps(query, mode, config),
    shown: [],
    hasCloudAnswered: !fitting.some(({ type }) => type === 'skeleton'),
  });

  function sectionOf({ type, sectionId }: TypeaheadResult) {
    // This section doesn't follow from the type alone.
    if (sectionId === 'dynamic-suggestions') return sectionId;
    return getTypeaheadSection(type, mode, query, config);
  }
}

/** What is typed, in the ways that were offered before. After the first letter there are none yet. */
function withQuery(
  rows: readonly TypeaheadResult[],
  query: string,
  mode: TypeaheadQuery['mode'],
  config: TypeaheadConfig,
): readonly TypeaheadResult[] {
  const all = makeQueryRows(query, mode, config);
  if (!rows.some(isQueryRow)) return hasOperatorPrefix(query) ? [] : all;
  return all.filter(({ type }) => rows.some((row) => row.type === type));
}

function fits(row: TypeaheadResult, query: string): boolean {
  // Calculations and meetings answer one query alone.
  if (row.type === 'math-calculation' || row.type === 'calendar-event') return false;
  if (row.type === 'url-shortcut') return false;
  const name = nameOfRow(row);
  if (row.type === 'search-filter') {
    const { filterType, query: begun } = parseFilterInProgress(query);
    return row.result.type === filterType && foldText(name).includes(foldText(begun));
  }
  if (!name) return isLiveRow(row);
  const isRecents = row.type === 'previous-query' || row.type === 'recent-chat';
  const candidate = { searchableStrings: [name, ...otherTexts(row)], originalResult: row };
  return twoStageMatch(query, [candidate], { isRecents }).length > 0;
}

function otherTexts({ result }: TypeaheadResult): (string | undefined)[] {
  if (!('channel' in result)) return [];
  return [messageTextOf(result), result.channel?.name];
}
