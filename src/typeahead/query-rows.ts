import { isChatIntentQuery } from './chat-intent.ts';
import type { Mode, TypeaheadConfig, TypeaheadResult } from './model.ts';
import { makeTypeaheadResult } from './model.ts';
import { askRowId, organizeRowId, searchRowId, writeRowId } from './row-ids.ts';
import { scoreTypeaheadResult } from './scoring/score-result.ts';
import { hasOperatorPrefix, stripOperatorTokens } from './search-filters/operators.ts';
import { getTypeaheadSection } from './sections.ts';

type QueryRowType =
  'suggested-query' | 'ask-user-query' | 'write-user-query' | 'organize-user-query';

/** What is typed, as a search, a question or a task: the rows that need no search. */
export function makeQueryRows(
  query: string,
  mode: Mode,
  config: TypeaheadConfig,
): TypeaheadResult[] {
  const { initialQuery, isChatForwardSurface } = config;
  // The launcher is there to find things: only questions come before what it finds.
  const hasIntent =
    config.shouldUseKeystrokeQueryIntent ||
    (config.isDualModeLauncher === true && isChatIntentQuery(query));
  const score = scoreTypeaheadResult(query);
  const make = (type: QueryRowType, uuid: string) => {
    // Questions stand next to the search where the page tells the two apart by what is typed.
    const isBesideSearch = type === 'ask-user-query' && hasIntent;
    const place = isBesideSearch ? 'suggested-query' : type;
    const sectionId = getTypeaheadSection(place, mode, query, config);
    return score(makeTypeaheadResult(type)(uuid, { uuid, query }, { sectionId }));
  };
  switch (mode) {
    case 'write':
      return [make('write-user-query', writeRowId)];
    case 'organize':
      return [make('organize-user-query', organizeRowId)];
    case 'find':
      return [make('suggested-query', searchRowId)];
    default: {
      const isQuestion = !initialQuery && (mode === 'ask' || !hasOperatorPrefix(query));
      const canAsk =
        (!isChatForwardSurface || hasIntent) && (isQuestion || stripOperatorTokens(query) !== '');
      const rows = [
        ...(canAsk ? [make('ask-user-query', askRowId)] : []),
        ...(mode === 'default' ? [make('suggested-query', searchRowId)] : []),
      ];
      return hasIntent ? rows.reverse() : rows;
    }
  }
}
