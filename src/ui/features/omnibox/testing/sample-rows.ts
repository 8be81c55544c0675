/*
 * Builds rows and search answers for tests with the real row maker and scorer. Both kinds of row
 * pass through the same scoring step, and finished rows can then be wrapped as one emission.
 */
import {
  makeTypeaheadResult,
  type TypeaheadResult,
  type TypeaheadSearchEmission,
  type UnscoredResult,
} from '#typeahead/model.ts';
import { searchRowId } from '#typeahead/row-ids.ts';
import { scoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';

/**
 * The title is also the uuid, so rows of the same title share it even when their addresses differ.
 */
export function documentRow(title: string, url = `https://docs.example/${title}`): TypeaheadResult {
  const document = { uuid: title, title, url };
  return scored(makeTypeaheadResult('recommendation')(title, document, { sectionId: 'find' }));
}

/** What is typed, as a search. */
export function searchRow(query: string): TypeaheadResult {
  // One id for whatever query.
  const result = { uuid: searchRowId, query };
  return scored(makeTypeaheadResult('suggested-query')(searchRowId, result, { sectionId: 'find' }));
}

export function scored(row: UnscoredResult, query = ''): TypeaheadResult {
  return scoreTypeaheadResult(query)(row);
}

export function emissionOf(
  effectiveQuery: string,
  results: TypeaheadResult[],
): TypeaheadSearchEmission {
  const debuggerSummary = { pipelineUuid: '', runs: [], sources: [] };
  return { effectiveQuery, results, debuggerSummary };
}
