import { of } from 'rxjs';
import { askRowId, organizeRowId, searchRowId, writeRowId } from '#typeahead/row-ids.ts';
import { hasOperatorPrefix } from '#typeahead/search-filters/operators.ts';
import { getTypeaheadSection } from '#typeahead/sections.ts';
import { createRowMaker } from './make-rows.ts';
import { defineTypeaheadSource } from './source.ts';

type QueryRowType =
  'suggested-query' | 'ask-user-query' | 'write-user-query' | 'organize-user-query';

/** What is typed, as a search, a question or a task. */
export const searchQueryRows = defineTypeaheadSource(
  'suggested-queries',
  (query, mode, context) => {
    if (!query && mode !== 'organize') return of([]);
    const { config, filteredQuery, typeaheadDebugger } = context;
    const make = (type: QueryRowType, uuid: string) =>
      createRowMaker(type, query, mode, context)(uuid, { uuid, query });

    const isQuestion = !config.initialQuery && (mode !== 'default' || !hasOperatorPrefix(query));
    const canAsk =
      (mode === 'ask' || mode === 'default') &&
      (!config.isChatForwardSurface || config.shouldUseKeystrokeQueryIntent) &&
      (isQuestion || Boolean(filteredQuery));
    const rows = [];
    if (canAsk) {
      const row = make('ask-user-query', askRowId);
      // Next to the search: the page tells the two apart by what is typed.
      const sectionId = getTypeaheadSection('suggested-query', mode, query, config);
      rows.push(config.shouldUseKeystrokeQueryIntent ? { ...row, sectionId } : row);
    }
    if (mode === 'find' || mode === 'default') rows.push(make('suggested-query', searchRowId));
    if (config.shouldUseKeystrokeQueryIntent) rows.reverse();
    if (mode === 'organize') rows.push(make('organize-user-query', organizeRowId));
    if (mode === 'write') rows.push(make('write-user-query', writeRowId));
    typeaheadDebugger.captureSourceAllResults('suggested-queries', rows);
    return of(rows);
  },
);
