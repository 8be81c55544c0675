import { foldText } from '#typeahead/matching/folded-text.ts';
import { twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { TypeaheadConfig, TypeaheadResult } from '#typeahead/model.ts';
import { makeQueryRows } from '#typeahead/query-rows.ts';
import { rankRows } from '#typeahead/ranking/rank-rows.ts';
import { isLiveRow } from '#typeahead/ranking/row-identity.ts';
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
  if (!query) return rows.filter((row) => !isTypedRow(row));
  if (query.startsWith('/')) {
    return rows.flatMap((row) => {
      const result = row.type === 'url-shortcut' && retypeUrlShortcut(row.result, query);
      return result ? { ...row, result } : [];
    });
  }
  const rescore = rescoreTypeaheadResult(query);
  const known = rows
    .flatMap((row) => withQuery(row, query) ?? (fits(row, query) ? row : []))
    .map((row) => ({ ...rescore(row), sectionId: sectionOf(row) }))
    // What the cloud finds comes later and joins the end.
    .map((row) => (row.type === 'search-result' ? { ...row, score: row.score - 1 } : row));
  // After the first letter there are none yet.
  const isMissingTyped = !rows.some(isTypedRow) && !hasOperatorPrefix(query);
  const fitting = isMissingTyped ? [...makeQueryRows(query, mode, config), ...known] : known;
  return rankRows(fitting, {
    query,
    mode,
    config,
    caps: getTypeaheadResultCaps(query, mode, config),
    shown: [],
    hasCloudAnswered: !fitting.some(({ type }) => type === 'skeleton'),
  });

  function sectionOf({ type, sectionId }: TypeaheadResult) {
    // These two don't follow from the type alone.
    if (sectionId === 'dynamic-suggestions' || type === 'ask-user-query') return sectionId;
    return getTypeaheadSection(type, mode, query, config);
  }
}

/** Offers what is typed. Such a row follows the text. */
function isTypedRow({ type }: TypeaheadResult): boolean {
  return type === 'suggested-query' || type === 'ask-user-query' || type === 'write-user-query';
}

/** A row that offers what is typed, with the new text; undefined for any other. */
function withQuery(row: TypeaheadResult, query: string): TypeaheadResult | undefined {
  switch (row.type) {
    case 'suggested-query':
    case 'ask-user-query':
    case 'write-user-query':
    case 'organize-user-query':
      return { ...row, result: { ...row.result, query } };
    default:
      return undefined;
  }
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
