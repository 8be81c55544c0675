/*
 * Offers questions to ask in two ways: a long list for asking, and a short one of up to three rows
 * with a section of its own. Both start at `fetchSuggestions`, which emits one list and gives an
 * empty one on failure or when the service isn't offered. Only the long list then falls back on
 * the demo suggestions, and only it leaves out what recent chats have asked.
 */
import { catchError, first, map, type Observable, of } from 'rxjs';
import { get } from '#mesh/services.ts';
import { twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { OfferedSuggestion } from '#typeahead/model.ts';
import { isExcludedQuerySuggestion } from '#typeahead/query-suggestions.ts';
import { isOffered } from '../offered-services.ts';
import { makeScoredResult, sortRows } from './make-rows.ts';
import { defineTypeaheadSource } from './source.ts';

const mostSuggestions = 50;
const mostDynamicSuggestions = 3;

/** Questions that the user may want to ask. */
export const searchAskSuggestions = defineTypeaheadSource(
  'ask-suggestions',
  (query, mode, context) => {
    const { recentChats, demoSuggestions } = context.config;
    // Both sides are lower-cased, so a chat titled `Plan My Day` hides the suggestion `plan my
    // day`.
    const titles = new Set(recentChats.map(({ title }) => title.toLowerCase()));
    const isNew = ({ text }: OfferedSuggestion) => !titles.has(text.toLowerCase());
    const make = makeScoredResult('answer-suggestion', query, mode, context);
    const toRow = (suggestion: OfferedSuggestion) => make(suggestion.uuid, suggestion);

    return fetchSuggestions().pipe(
      map((suggestions) => {
        const usable = suggestions.filter((suggestion) => !isExcludedQuerySuggestion(suggestion));
        // The fallback is chosen before `isNew` is applied: if the only usable suggestion was
        // asked already, the list is empty and no demos step in.
        const offered = (usable.length > 0 ? usable : demoSuggestions).filter(isNew);
        context.typeaheadDebugger.captureSourceAllResults('ask-suggestions', offered.map(toRow));
        // Without text there is nothing to match, so the highest scores win, and a missing score
        // counts as 0.
        const found = query
          ? matchSuggestions(query, offered, mostSuggestions)
          : offered.toSorted((a, b) => (b.score ?? 0) - (a.score ?? 0)).slice(0, mostSuggestions);
        return sortRows(found.map(toRow));
      }),
    );
  },
);

/** Suggestions also while something is typed, where chats come first. */
export const searchDynamicSuggestions = defineTypeaheadSource(
  'dynamic-suggestions',
  (query, mode, context) => {
    const make = makeScoredResult('answer-suggestion', query, mode, context);
    return fetchSuggestions().pipe(
      map((suggestions) => {
        const found = matchSuggestions(query, suggestions, mostDynamicSuggestions);
        const sectionId = 'dynamic-suggestions';
        // `sectionId` follows the spread so that it wins over one that the row may bring along.
        return sortRows(found.map((item) => ({ ...make(item.uuid, item), sectionId })));
      }),
    );
  },
);

function matchSuggestions(
  query: string,
  suggestions: readonly OfferedSuggestion[],
  limit: number,
): OfferedSuggestion[] {
  const candidates = suggestions.map((suggestion) => ({
    searchableStrings: [suggestion.text],
    originalResult: suggestion,
  }));
  return twoStageMatch(query, candidates, { limit });
}

/** Suggestions that are made for the user and that they haven't asked yet. */
function fetchSuggestions(): Observable<OfferedSuggestion[]> {
  if (!isOffered('query-suggestions')) return of([]);
  const options = { source: 'vesk', shouldHydrateCache: true };
  // `first()` ends after one emission. A stream that completes without any makes it fail, and
  // `catchError` turns that into an empty list, too.
  return get('query-suggestions')
    .getCachedQuerySuggestionsOrFetch(options)
    .pipe(
      first(),
      map(({ suggestions }) =>
        suggestions.filter(({ isStaticSuggestion, isUsed }) => !isStaticSuggestion && !isUsed),
      ),
      catchError(() => of([])),
    );
}
