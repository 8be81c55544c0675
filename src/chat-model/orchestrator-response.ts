import type { SearchFilter } from '#api/search-filter.ts';
import { isRecord } from '#mesh/is-record.ts';
import { readSearchFilters } from '#typeahead/search-filters/search-page-url.ts';
import type { AnswerJsonContent } from './conversation.ts';

/** What the assistant makes of a query that asks for things and not for an answer. */
export interface OrchestratorResponse {
  title: string;
  /** Markdown. */
  text: string;
  /** What the search can be narrowed to. */
  filters: SearchFilter[];
  /** As the cloud has them. */
  results: unknown[];
}

/** Undefined for answers in words. */
export function readOrchestratorResponse(
  json: AnswerJsonContent | undefined,
): OrchestratorResponse | undefined {
  const { content } = json ?? {};
  if (!isRecord(content) || Array.isArray(content)) return undefined;
  const { title, text, filters, results } = content;
  return {
    title: typeof title === 'string' ? title : '',
    text: typeof text === 'string' ? text : '',
    filters: readSearchFilters(filters),
    results: Array.isArray(results) ? results : [],
  };
}
