import type { SearchFilter } from '#api/search-filter.ts';
import { lastWordOf, operatorOf } from '#typeahead/search-filters/operators.ts';

/** The query with the operator at its end written out for the chosen filter. */
export function completeFilter(text: string, filter: SearchFilter): string {
  const operator = operatorOf(filter);
  if (!operator) return text;
  // Filters are offered for what was typed last, also after a blank.
  const typed = text.trimEnd();
  return `${typed.slice(0, typed.length - lastWordOf(typed).length)}${operator} `;
}
