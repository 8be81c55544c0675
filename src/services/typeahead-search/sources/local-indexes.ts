/*
 * Turns searches of local services into typeahead sources for open tabs, visited pages and
 * documents found before. Each source describes its index, and defineIndexSource does the rest: it
 * asks the service if it is offered, converts the results to documents, applies the filters, picks
 * the matches and scores them. Time limit and cancelling come from defineLiveSource. A failure or
 * timeout shows as an empty list.
 */
import { type ObservableInput, of } from 'rxjs';
import type { SearchResult } from '#api/search-result.ts';
import { getp, type ServiceName } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { searchTabs } from '#services/extension-tab-ingestion/search-tabs.ts';
import type { RecommendedDocument, RowMetadata, SourceId } from '#typeahead/model.ts';
import { isOffered } from '../offered-services.ts';
import { applyResultFilters } from './filter-items.ts';
import { defineLiveSource } from './live-source.ts';
import { makeScoredResult, scoreWithBestHits } from './make-rows.ts';
import { filterRecommendations, isNoContact, mostDocuments } from './recommendations.ts';
import { defineTypeaheadSource, type SearchSource } from './source.ts';

/** Milliseconds. What is on this machine answers quickly or isn't there. */
const timeLimitMs = 500;
const bestOfWharl = 10;

interface LocalIndex {
  id: SourceId;
  service: ServiceName;
  search(query: string): ObservableInput<SearchResult[]>;
  /** What sets its documents apart. */
  extras?: Pick<RecommendedDocument, 'recordType' | 'logicalType'>;
  /** Whether it has chosen by meaning: then the words needn't match. */
  isByMeaning?: boolean;
}

/** Open tabs, from the browser extension. */
export const searchOpenTabs = defineIndexSource({
  id: 'extensions',
  service: 'extension-tab-ingestion',
  // The index gets no filters because toRows applies them to its results afterwards.
  search: (query) => searchTabs(query, { ...textOptions, filters: [] }),
  extras: { recordType: { '.tag': 'browser_tab' }, logicalType: 'extension' },
});

/** Visited pages, by their words. */
export const searchVisitedPages = defineIndexSource({
  id: 'desktop-local-search',
  service: 'pelloc-local-search',
  search(query) {
    const { surface, veskExperience } = getEnvironmentContext() ?? {};
    // Anywhere but in the native desktop app, or without an environment, the answer is an empty
    // list at once and the service isn't called.
    const isHere = surface === 'desktop' && veskExperience === 'vesk_native';
    return isHere ? getp('pelloc-local-search').searchLocalIndex(query, textOptions) : of([]);
  },
  extras: { recordType: { '.tag': 'browser_tab' } },
});

/** Documents that were found before, by their meaning. */
export const searchWharl = defineIndexSource({
  id: 'wharl',
  service: 'wharl',
  search: (query) => getp('wharl').searchWharl(query, { topK: bestOfWharl }),
  isByMeaning: true,
});

/**
 * Stands below the sources that use it, which works only because they read it inside their search
 * functions. Read directly in a definition above, it would throw while the module loads.
 */
const textOptions = { prefixSearch: true, skipHighlights: true };

function defineIndexSource({ id, service, search, extras, isByMeaning }: LocalIndex): SearchSource {
  const log = tagged(`typeahead/${id}`);
  // Made once for each source, outside the callback for a query: it remembers the running search,
  // and one made anew for each query would find nothing to cancel.
  const runLive = defineLiveSource(id);
  return defineTypeaheadSource(id, (query, mode, context) => {
    const start = performance.now();
    return runLive<SearchResult[]>(query, context, {
      // An empty list and not an empty stream, since first() in the live source turns a stream
      // without a value into an error.
      fetch: () => (isOffered(service) ? search(context.filteredQuery) : of([])),
      toRows(results) {
        const documents = results.map((result) => toDocument(result, extras));
        // Scoring each document only to show it is worth the work only while the debugger listens.
        // It gets them before filters and matching.
        if (context.typeaheadDebugger.isActive()) {
          const make = makeScoredResult('native-recommendation', query, mode, context);
          const rows = documents.map((document) => make(document.uuid, document));
          context.typeaheadDebugger.captureSourceAllResults(id, rows);
        }
        const filtered = applyResultFilters(documents, context.nzqFilters);
        // Results chosen by meaning keep the order of their index and skip the word match, which
        // could drop them. The others have to match the words; with nothing typed,
        // filterRecommendations picks from them instead.
        const chosen = isByMeaning
          ? filtered.filter(isNoContact).slice(0, mostDocuments)
          : filterRecommendations(filtered, context.filteredQuery);
        // The score of a row depends on where it comes from.
        const metadata: RowMetadata = { source: id, latency: performance.now() - start };
        // Only rows chosen by meaning carry source and latency.
        const options = isByMeaning ? { metadata } : {};
        return scoreWithBestHits('native-recommendation', chosen, query, mode, context, options);
      },
      // Rows are absent after a timeout or an error, hence the default.
      build(status, rows = []) {
        log.debug('Emitting', rows.length, 'results after', status);
        return rows;
      },
      timeoutMs: timeLimitMs,
    });
  });
}

/** A visit to a page is all that is known of how the user deals with it. */
function toDocument(result: SearchResult, extras: LocalIndex['extras'] = {}): RecommendedDocument {
  // The extras come last so that they win over the result's own fields. An open tab thus gets the
  // logical type "extension", by which toCandidate lets it bypass the two-stage search.
  return {
    ...result,
    url: result.url ?? '',
    logicalType: result.logicalType ?? null,
    providerUpdateAtMs: result.providerUpdateAtMs ?? undefined,
    lastBrowserViewMs: result.updatedAtMs,
    clicks: null,
    lastClickedMs: null,
    browserViewsHistory: null,
    ...extras,
  };
}
