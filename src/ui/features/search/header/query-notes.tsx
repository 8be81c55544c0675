/*
 * Shows up to two notes above the results: one about a corrected spelling, one about filters found
 * in the query. Both are read from the annotations of the current search and can be absent. Each
 * choice either goes to a new search with other options or takes the corrected query into the
 * address.
 */
import type { SearchPageParams } from '#typeahead/search-filters/search-page-url.ts';
import { hasNlpFilters } from '#ui/features/results/entry.ts';
import type { SearchContext } from '../driver/use-search-context.ts';
import type { SearchHandler } from '../page/use-search-address.ts';
import { DetectedFiltersBanner } from './detected-filters-banner.tsx';
import { SpellingSuggestion } from './spelling-suggestion.tsx';
import { correctionOf, useSpellCorrectionEvents } from './use-spelling-suggestion.ts';

export interface QueryNotesProps {
  /** What the address says. */
  params: SearchPageParams;
  context: SearchContext;
  goToSearch: SearchHandler;
  /** Takes the query over into the address: its results are shown already. */
  adoptQuery: (query: string) => void;
}

/** What the search has made of the query, where that is something else than it says. */
export function QueryNotes({ params, context, goToSearch, adoptQuery }: QueryNotesProps) {
  const { query, filters, searchOptions } = params;
  const { annotations } = context;
  // Once the user has insisted on the original spelling, the option is set and the note no longer
  // appears.
  const correction = searchOptions.disableSpellCorrection
    ? undefined
    : correctionOf(annotations, query);
  // Called without a correction too, since hooks have to run in the same order on every render.
  const reportChoice = useSpellCorrectionEvents(correction, filters);
  // Only results from the server count here; until one is there, the id is undefined.
  const searchRequestId = context.results.find(
    ({ searchResultSource }) => searchResultSource === 'server',
  )?.searchRequestId;

  return (
    <>
      {correction && (
        <SpellingSuggestion
          {...correction}
          onClickCorrectedQuery={() => {
            reportChoice('corrected');
            adoptQuery(correction.correctedQuery);
          }}
          onClickOriginalQuery={() => {
            reportChoice('ignored');
            // Of the present options only the kind of media is carried over into the search for
            // the original spelling.
            const { multimediaSearchMode } = searchOptions;
            const options = { disableSpellCorrection: true, multimediaSearchMode };
            goToSearch(correction.originalQuery, filters, options);
          }}
        />
      )}
      {hasNlpFilters(annotations?.detectedFilters) && (
        <DetectedFiltersBanner
          searchRequestId={searchRequestId}
          onClear={() => goToSearch(query, [], { disableNlpQueryUnderstanding: true })}
        />
      )}
    </>
  );
}
