import { of } from 'rxjs';
import { makeQueryRows } from '#typeahead/query-rows.ts';
import { defineTypeaheadSource } from './source.ts';

/** What is typed, as a search, a question or a task. */
export const searchQueryRows = defineTypeaheadSource(
  'suggested-queries',
  (query, mode, { config, pipelineUuid, typeaheadDebugger }) => {
    if (!query && mode !== 'organize') return of([]);
    const rows = makeQueryRows(query, mode, config).map((row) => ({ ...row, pipelineUuid }));
    typeaheadDebugger.captureSourceAllResults('suggested-queries', rows);
    return of(rows);
  },
);
