/*
 * Runs the main search: it turns query, filters and options into one request, calls the cloud and
 * maps the answer to plain results, results of the multimedia block and annotations of the query.
 * Along the way it tells the relevance snapshot what was asked and which id the answer got,
 * without waiting for it. A failed or aborted call rejects to the caller, since nothing here
 * catches it.
 */
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import { requestIdHeader } from '#api/route.ts';
import type { SearchAnswer, SearchRequest } from '#api/routes/search.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { toSearchHitFilters } from '#api/search-hit-filters.ts';
import { getp } from '#mesh/services.ts';
import { callRoute } from '../route-calls.ts';
import { mapEntries } from './map-search-result.ts';
import type { MultimediaSearchMode, QueryAnnotations, SearchResults } from './search-answer.ts';
import { chooseSearchVertical, type VerticalOptions } from './search-vertical.ts';

export interface SearchOptions extends VerticalOptions {
  disableSpellCorrection: boolean;
  disableNlpQueryUnderstanding: boolean;
  queryImageEmbedding?: unknown;
  queryImageId?: string | undefined;
  multimediaSearchMode?: MultimediaSearchMode | undefined;
}

/** Searches the content of all connected apps. */
export async function fetchSearchResults(
  query: string,
  filters: readonly SearchFilter[],
  options: SearchOptions,
  signal: AbortSignal,
): Promise<SearchResults> {
  const request = toRequest(query, filters, options);
  // This goes out before the call, so the arguments are reported even when the search fails. The
  // filters come from the finished request and thus include an image filter that was added to it.
  remember((snapshot) =>
    snapshot.cacheLastSearchRequestArguments({ query_text: query, filters: request.filters }),
  );
  const { result, headers } = await callRoute('nzqSearch', request, { signal });
  const annotations = readAnnotations(result.query_annotation);
  // An answer without a result list still gives its annotations. It returns before the request id
  // is remembered, so the snapshot isn't told of a new one.
  if (!result.results) return { results: [], blockRankedResults: [], annotations };

  const { search_request_id: searchRequestId = '', additional_blocks: blocks = [] } = result;
  remember((snapshot) => snapshot.cacheLastSearchRequestId(searchRequestId));
  const traceId = headers[requestIdHeader] ?? '';
  // The first multimedia block counts. Without one, mapEntries gets undefined and gives an empty
  // list.
  const media = blocks.find((block) => block.search_vertical?.['.tag'] === 'multimedia');
  return {
    results: mapEntries(result.results, searchRequestId, traceId),
    blockRankedResults: mapEntries(media?.results, searchRequestId, traceId),
    annotations,
  };
}

function toRequest(
  query: string,
  filters: readonly SearchFilter[],
  options: SearchOptions,
): SearchRequest {
  const { queryImageEmbedding, queryImageId, multimediaSearchMode } = options;
  const hitFilters = toSearchHitFilters(filters, { isChannelFilterAllowed: true });
  // Optional fields are spread in when they are set, so they are absent rather than undefined. An
  // embedding counts as set unless it is null or undefined, but an empty image id is left out.
  return {
    query_text: query,
    ...(queryImageEmbedding != null && { query_image_embedding: queryImageEmbedding }),
    ...(queryImageId && { query_image_id: queryImageId }),
    filters: queryImageEmbedding == null ? hitFilters : withImageFilter(hitFilters),
    query_options: {
      disable_spell_correction: options.disableSpellCorrection,
      disable_nlp_query_understanding: options.disableNlpQueryUnderstanding,
      ...(multimediaSearchMode && { multimedia_search_mode: mediaModeOf(multimediaSearchMode) }),
    },
    search_vertical: chooseSearchVertical(filters, options),
    client_context: { client_id: { '.tag': 'client_id_vesk' } },
  };
}

function withImageFilter(filters: SearchHitFilter[]): SearchHitFilter[] {
  const isImageFilter = ({ filter }: SearchHitFilter) =>
    filter['.tag'] === 'file_type_filter' && filter.file_type === 'image';
  // One image filter is enough. Otherwise it is added to a new array, and the given one stays as
  // it was.
  if (filters.some(isImageFilter)) return filters;
  return [...filters, { filter: { '.tag': 'file_type_filter', file_type: 'image' } }];
}

function mediaModeOf(
  mode: MultimediaSearchMode,
): NonNullable<SearchRequest['query_options']>['multimedia_search_mode'] {
  switch (mode) {
    case 'Visual':
      return { '.tag': 'multimedia_search_mode_semantic_only' };
    case 'Text':
      return { '.tag': 'multimedia_search_mode_ocr_only' };
    case 'Filename':
      return { '.tag': 'multimedia_search_mode_title_only' };
    // Covers whatever isn't one of the three modes above.
    default:
      return { '.tag': 'multimedia_search_mode_all' };
  }
}

function readAnnotations(
  annotation: SearchAnswer['query_annotation'] | undefined,
): QueryAnnotations | undefined {
  if (!annotation) return undefined;
  const { original_query, executed_query, token_annotations, detected_filters } = annotation;
  // Empty query texts are left out, while tokens and detected filters are lists even when the
  // answer has none.
  return {
    ...(original_query && { originalQuery: original_query }),
    ...(executed_query && { correctedQuery: executed_query }),
    tokens: (token_annotations ?? []).map(({ token, original_token }) => ({
      token,
      originalToken: original_token,
    })),
    detectedFilters: (detected_filters ?? []).flatMap((filter) => {
      const { nlp_filter_type: type, filter_value, original_query_term = '' } = filter;
      // A filter is of use with both a type and a value. The words that it was read from may be
      // missing and are then empty.
      if (!type || !filter_value) return [];
      return [
        {
          filterType: type['.tag'],
          filterValue: filter_value,
          originalQueryTerm: original_query_term,
        },
      ];
    }),
  };
}

type Snapshot = ReturnType<typeof getp<'relevance-snapshot'>>;

/** Keeps a snapshot for reports about bad results. The search doesn't depend on it. */
function remember(tell: (snapshot: Snapshot) => Promise<void>): void {
  // Nobody awaits this promise, so its rejection is swallowed here; otherwise it would surface as
  // an unhandled one.
  tell(getp('relevance-snapshot')).catch(() => {});
}
