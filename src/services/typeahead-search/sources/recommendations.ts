import { of } from 'rxjs';
import { MatchIndex } from '#typeahead/matching/match-index.ts';
import { type MatchCandidate, twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { Mode, RecommendedDocument } from '#typeahead/model.ts';
import { draftWithSourceRowId } from '#typeahead/row-ids.ts';
import { messageTextOf } from '#typeahead/scoring/title-match.ts';
import { applyResultFilters } from './filter-items.ts';
import { makeScoredResult, scoreWithBestHits } from './make-rows.ts';
import { defineTypeaheadSource, type SourceContext } from './source.ts';

/** Rows that a source brings at most. */
export const mostDocuments = 200;

/** Documents that the user is likely to want. */
export const searchRecommendations = defineTypeaheadSource(
  'recommendations',
  (query, mode, context) => {
    const all = context.cache.all('omnibox-recommendations');
    captureAll('recommendations', 'recommendation', all, query, mode, context);
    const filtered = applyResultFilters(all, context.nzqFilters);
    const documents = filterRecommendations(filtered, context.filteredQuery);
    return of(scoreWithBestHits('recommendation', documents, query, mode, context));
  },
);

/** Documents that a draft can be made from. */
export const searchDraftSources = defineTypeaheadSource(
  'draft-with-source',
  (query, mode, context) => {
    const all = context.cache.all('omnibox-recommendations');
    captureAll('draft-with-source', 'draft-with-source', all, query, mode, context);
    const documents = filterRecommendations(all.filter(canBeSummarized), query);
    const rowId = ({ uuid }: RecommendedDocument) => draftWithSourceRowId(uuid);
    return of(scoreWithBestHits('draft-with-source', documents, query, mode, context, { rowId }));
  },
);

function canBeSummarized({ summarizable, recordType }: RecommendedDocument): boolean {
  return summarizable?.['.tag'] === 'yes_summarizable' && recordType?.['.tag'] === 'document';
}

/** The documents that match; before anything is typed, those that were opened last. */
export function filterRecommendations(
  documents: readonly RecommendedDocument[],
  query: string,
): readonly RecommendedDocument[] {
  if (query) return matchDocuments(documents, query);
  const latest = latestDocuments.get(documents) ?? findLatest(documents);
  latestDocuments.set(documents, latest);
  return latest;
}

/** The latest documents by the list that they are from, like the indexes. */
const latestDocuments = new WeakMap<
  readonly RecommendedDocument[],
  readonly RecommendedDocument[]
>();

function findLatest(documents: readonly RecommendedDocument[]): readonly RecommendedDocument[] {
  const shown = documents.filter(isNoContact);
  const isRemote = ({ remotePipelineUuid }: RecommendedDocument) => Boolean(remotePipelineUuid);
  return [
    ...shown
      .filter((document) => !isRemote(document))
      .sort((a, b) => (b.lastClickedMs ?? 0) - (a.lastClickedMs ?? 0))
      .slice(0, mostDocuments),
    ...shown.filter(isRemote),
  ];
}

export function isNoContact({ recordType }: RecommendedDocument): boolean {
  return recordType?.['.tag'] !== 'contact';
}

/** Indexes by list: each key searches the same one until the next sync. */
const indexes = new WeakMap<readonly RecommendedDocument[], MatchIndex<RecommendedDocument>>();
/** Below that a search takes no longer than the making of an index. */
const worthAnIndex = 500;

function matchDocuments(
  documents: readonly RecommendedDocument[],
  query: string,
): readonly RecommendedDocument[] {
  const limit = mostDocuments;
  if (documents.length >= worthAnIndex) return indexOf(documents).match(query, { limit });
  return twoStageMatch(query, documents.filter(isNoContact).map(toCandidate), { limit });
}

/** Makes the index of a list that is going to be searched, so that the first key needn't. */
export function prepareDocuments(documents: readonly RecommendedDocument[]): void {
  if (documents.length >= worthAnIndex) indexOf(documents).prepare();
}

function indexOf(documents: readonly RecommendedDocument[]): MatchIndex<RecommendedDocument> {
  const known = indexes.get(documents);
  if (known) return known;
  const index = new MatchIndex(documents.filter(isNoContact).map(toCandidate));
  indexes.set(documents, index);
  return index;
}

function toCandidate(document: RecommendedDocument): MatchCandidate<RecommendedDocument> {
  const { title, channel, logicalType } = document;
  return {
    searchableStrings: [title, messageTextOf(document), channel?.name],
    originalResult: document,
    // What others have found for the query matches it in a way of its own.
    shouldBypassTwoStageSearch: ['wharl', 'extension'].includes(logicalType?.toLowerCase() ?? ''),
  };
}

function captureAll(
  id: 'recommendations' | 'draft-with-source',
  type: 'recommendation' | 'draft-with-source',
  documents: readonly RecommendedDocument[],
  query: string,
  mode: Mode,
  context: SourceContext,
): void {
  if (!context.typeaheadDebugger.isActive()) return;
  const make = makeScoredResult(type, query, mode, context);
  const rows = documents.map((document) => make(document.uuid, document));
  context.typeaheadDebugger.captureSourceAllResults(id, rows);
}
