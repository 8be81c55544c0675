import type {
  Mode,
  RecommendedDocument,
  ResultPayloads,
  ResultType,
  RowExtras,
  TypeaheadResult,
  UnscoredResult,
} from '#typeahead/model.ts';
import { compareScores } from '#typeahead/ranking/order-rows.ts';
import { scoreTypeaheadResult } from '#typeahead/scoring/score-result.ts';
import { getTypeaheadSection } from '#typeahead/sections.ts';
import type { SourceContext } from './source.ts';

/** Makes the rows of one type for a search, each with its section and its score. */
export function makeScoredResult<Type extends ResultType>(
  type: Type,
  query: string,
  mode: Mode,
  { config, pipelineUuid }: SourceContext,
): (uuid: string, result: ResultPayloads[Type], extras?: RowExtras) => TypeaheadResult {
  const score = scoreTypeaheadResult(query);
  const sectionId = getTypeaheadSection(type, mode, query, config);
  return (uuid, result, extras) => {
    const row = { type, uuid, result, sectionId, pipelineUuid, ...extras };
    return score(row as UnscoredResult);
  };
}

export function sortRows(rows: TypeaheadResult[]): TypeaheadResult[] {
  return rows.sort(compareScores);
}

/**
 * The rows of documents, the best first. The cloud knows launches on other machines, this one may know
 * later ones: what counts is whichever makes the better score.
 */
export function scoreWithBestHits(
  type: 'recommendation' | 'native-recommendation' | 'draft-with-source',
  documents: readonly RecommendedDocument[],
  query: string,
  mode: Mode,
  context: SourceContext,
  { rowId = ({ uuid }: RecommendedDocument) => uuid, metadata }: BestHitsOptions = {},
): TypeaheadResult[] {
  const make = makeScoredResult(type, query, mode, context);
  const rows = documents.map((document) => {
    const { uuid, clicks, lastClickedMs } = document;
    const id = rowId(document);
    const extras = metadata ? { metadata } : {};
    const hits = { history: clicks, mostRecentMs: lastClickedMs };
    const row = make(id, document, { ...extras, hits });
    const ownHits = context.cache.getHits(uuid);
    const ownRow = ownHits && make(id, document, { ...extras, hits: ownHits });
    return ownRow && ownRow.score > row.score ? ownRow : row;
  });
  return sortRows(rows);
}

interface BestHitsOptions extends Pick<RowExtras, 'metadata'> {
  /** The document's own id when absent. */
  rowId?: (document: RecommendedDocument) => string;
}
