import type { SearchFilter } from '#api/search-filter.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import type { SearchResultSource } from '#services/search/contract.ts';
import { isKnownHereOnly } from '#typeahead/is-on-this-machine.ts';
import type { ResultType, ScoringNotes } from '#typeahead/model.ts';
import { type ShownResult, verificationOf } from '../shown-result.ts';

/** The search that a row belongs to. Who reports fills in what they know. */
export interface SearchEventContext {
  /** All rows of the search, as they are shown. */
  results: readonly { uuid: string; type?: string }[];
  query: string;
  filters?: readonly SearchFilter[] | undefined;
  /** "search" on the results page. */
  featureLine?: string | undefined;
  omniboxFocusMode?: string | undefined;
  omniboxDropdownSection?: string | undefined;
  veskActionSurface?: string | undefined;
  typeaheadPipelineUuid?: string | undefined;
  timeToCompletionMs?: number | undefined;
  typeaheadResultConsumptionMethod?: 'live' | 'hybrid' | 'local' | undefined;
  assistRequestId?: string | undefined;
  conversationId?: string | undefined;
  chatSessionId?: string | undefined;
}

/** Where a row stood and why. */
export interface RowEventDetails {
  actionSurfaceComponent?: string | undefined;
  typeaheadResultType?: ResultType | undefined;
  typeaheadScore?: number | null | undefined;
  typeaheadScoringNotes?: ScoringNotes | undefined;
  veskSourceType?: string | undefined;
}

/** A result as the search gives it: it says who found it and how long that took. */
export type ReportedResult = ShownResult & {
  searchResultSource?: SearchResultSource | undefined;
  latency?: number | undefined;
  /** The place that the page has given the result in an experiment. */
  serpFinalRanking?: string | undefined;
};

/** What all events about a row tell, whatever the row is. */
export function describeSearch(
  { results, query, filters = [], ...context }: SearchEventContext,
  rowId: string,
): Record<string, unknown> {
  const known = Object.fromEntries(contextFields.map((field) => [field, context[field]] as const));
  return {
    ...known,
    queryString: query,
    hasQuery: query !== '',
    resultCount: results.length,
    activeFilters: describeFilters(filters),
    ...getResultPositions(results, rowId),
  };
}

const contextFields = [
  'featureLine',
  'omniboxFocusMode',
  'omniboxDropdownSection',
  'typeaheadPipelineUuid',
  'timeToCompletionMs',
  'typeaheadResultConsumptionMethod',
] as const;

/** Such as "connector:slack,person:ann@example.com". */
export function describeFilters(filters: readonly SearchFilter[]): string {
  return filters.map(({ type, id }) => `${type}:${id}`).join(',');
}

/** The page shows pictures and films in a grid when only they are asked for. */
export function isMediaGridView(filters: readonly SearchFilter[] = []): boolean {
  return filters.some(
    ({ type, parameters }) =>
      type === 'contentType' && (parameters.key === 'image' || parameters.key === 'video'),
  );
}

/** Counted from 0, with and without the rows that only offer to search. */
export function getResultPositions(results: SearchEventContext['results'], rowId: string) {
  const find = (rows: SearchEventContext['results']) => {
    const position = rows.findIndex(({ uuid }) => uuid === rowId);
    return position < 0 ? undefined : position;
  };
  const resultPosition = find(results);
  const withoutOffers = find(results.filter(({ type }) => type !== 'suggested-query'));
  return { resultPosition, resultPositionNoCta: withoutOffers ?? resultPosition };
}

/** "typeaheadScoringTitleMatchScoreUnweightedScore" and the like; what says nothing is left out. */
export function flattenScoringNotes(notes: ScoringNotes | undefined): Record<string, unknown> {
  if (!notes) return {};
  const components = Object.entries(notes.scoringComponents).flatMap(([component, fields]) =>
    Object.entries(fields)
      .filter(([, value]) => value !== null)
      .map(([field, value]) => [`typeaheadScoring${capital(component)}${capital(field)}`, value]),
  );
  return { ...Object.fromEntries(components), typeaheadScoringPinned: notes.pinned };
}

function capital(name: string): string {
  return capitalize(name);
}

/** What a document is and where it comes from. */
export function describeDocument(result: ShownResult): Record<string, unknown> {
  return {
    resultUuid: result.uuid,
    connector: result.connectorInfo?.connectorName,
    title: titleForEvents(result),
    veskSearchResultType: result.recordType?.['.tag'],
  };
}

/** What only this machine knows is told to nobody: the name of a file or of a visited page. */
export function titleForEvents(result: ShownResult): string {
  return isKnownHereOnly(result) ? '' : result.title || '';
}

/** The same of a result of the full search, which tells more. */
export function describeFoundResult(
  result: ReportedResult,
  { filters, ...context }: SearchEventContext,
): Record<string, unknown> {
  return {
    ...describeDocument(result),
    searchRequestId: result.searchRequestId,
    searchResultSource: result.searchResultSource,
    fromUpstream: result.searchResultSource === 'upstream',
    serpFinalRanking: result.serpFinalRanking,
    veskIsResultVerified: verificationOf(result) !== undefined,
    fileTypeCategory: result.fileTypeInfo?.id,
    hasOcrText: Boolean(result.ocrResult?.ocrText),
    transcriptHighlightsCount: result.transcriptHighlights?.segments.length ?? 0,
    semanticHighlightsCount: result.videoSummary?.episodeSummaries.length ?? 0,
    multimediaGridView: isMediaGridView(filters),
    veskActionSurface: context.veskActionSurface,
    assistRequestId: context.assistRequestId,
    conversationId: context.conversationId,
    chatSessionId: context.chatSessionId,
  };
}
