import type { ConnectorRecord } from '#api/records/connection.ts';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { firstOfEach } from '#runtime/first-of-each.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import type { MultimediaSearchMode, QueryAnnotations } from '#services/hvk-api/contract.ts';
import type { SearchBatch } from '#services/search/contract.ts';
import { mergeSearchResults } from '../merging/merge-results.ts';
import { browserHistoryConnectorOf } from './browser-history-connector.ts';
import { identityOf, type PageResult, sourceOf } from './page-result.ts';

/**
 * How much of a search is shown. Rows that stand keep their places: what slower sources find comes
 * below them.
 */
export const ResultDisplayState = {
  awaitingFirstBatch: 0,
  /** The cloud's best results. */
  firstBatch: 1,
  /** As many as fill the page, from all sources. */
  secondBatch: 2,
  complete: 3,
} as const;

export type ResultDisplayState = (typeof ResultDisplayState)[keyof typeof ResultDisplayState];

export interface SearchPageState {
  query: string;
  filters: readonly SearchFilter[];
  /** Applied to what is shown, without a new search: "ocr" and "verified". */
  postFilters: readonly SearchFilter[];
  multimediaSearchMode: MultimediaSearchMode | undefined;
  loading: boolean;
  error: Error | null;
  /** Results that are found and not shown yet. */
  resultsQueue: readonly PageResult[];
  resultsToDisplay: readonly PageResult[];
  resultDisplayState: ResultDisplayState;
  /** How many results of the cloud the latest batch has pinned to the top. */
  localMixinPosition: number;
  /** The browsers' profiles among the filters, by id. */
  browserHistoryConnectorMap: ReadonlyMap<string, ConnectorRecord>;
  annotations: QueryAnnotations | undefined;
  blockRankedResults: readonly PageResult[] | undefined;
  /** A search is under way. */
  activeSearch: boolean;
  /** The first batch had nothing from the cloud, as with users whose apps aren't indexed yet. */
  isNuxRanking: boolean;
  upstreamConnectorCount: number;
  /** How many of these connected apps have found something. */
  resolvedUpstreamConnectorCount: number;
  slottedMergeWeightsConfig: FeatureValue;
}

export type SearchAction =
  | ({ type: 'START_SEARCH'; prefetchedResults?: readonly PageResult[] | undefined } & Pick<
      SearchPageState,
      'query' | 'filters' | 'multimediaSearchMode' | 'slottedMergeWeightsConfig'
    >)
  /** Another search is about to start. What is shown says nothing about it. */
  | { type: 'EXPECT_SEARCH' }
  | { type: 'RECEIVE_RESULTS'; batch: SearchBatch }
  | { type: 'SHOW_SECOND_BATCH' }
  | { type: 'FINISH_SEARCH' }
  | { type: 'SET_ERROR'; error: Error }
  | { type: 'RESET_QUERY' }
  | { type: 'RESET_BROWSER_HISTORY_CONNECTORS' }
  | { type: 'UPDATE_POST_FILTERS'; postFilters: readonly SearchFilter[] }
  | { type: 'INJECT_PREFETCHED_RESULTS'; results: readonly PageResult[] };

export const initialSearchState: SearchPageState = {
  query: '',
  filters: [],
  postFilters: [],
  multimediaSearchMode: undefined,
  // Nobody looks at it without a search that is about to start.
  loading: true,
  error: null,
  resultsQueue: [],
  resultsToDisplay: [],
  resultDisplayState: 0,
  localMixinPosition: 0,
  browserHistoryConnectorMap: new Map(),
  annotations: undefined,
  blockRankedResults: undefined,
  activeSearch: false,
  isNuxRanking: false,
  upstreamConnectorCount: 0,
  resolvedUpstreamConnectorCount: 0,
  slottedMergeWeightsConfig: undefined,
};

export function searchReducer(state: SearchPageState, action: SearchAction): SearchPageState {
  switch (action.type) {
    case 'START_SEARCH': {
      const { type: _, prefetchedResults = [], filters, ...search } = action;
      return {
        ...initialSearchState,
        ...search,
        filters: filters.filter((filter) => !isPostFilter(filter)),
        postFilters: withPostFiltersOf(filters, state.postFilters),
        browserHistoryConnectorMap: state.browserHistoryConnectorMap,
        resultsQueue: prefetchedResults,
        loading: true,
        activeSearch: true,
      };
    }
    case 'EXPECT_SEARCH':
      return { ...state, loading: true };
    case 'RECEIVE_RESULTS':
      return receive(state, action.batch);
    case 'SHOW_SECOND_BATCH':
      return showSecondBatch(state);
    case 'FINISH_SEARCH':
      return {
        ...state,
        resultsToDisplay: [...state.resultsToDisplay, ...state.resultsQueue],
        resultsQueue: [],
        resultDisplayState: ResultDisplayState.complete,
        loading: false,
        activeSearch: false,
      };
    case 'SET_ERROR':
      return {
        ...state,
        error: action.error,
        loading: false,
        activeSearch: false,
        // Nothing of the cloud will come above what this machine and the apps have found.
        ...(state.isNuxRanking && {
          resultsToDisplay: [...state.resultsToDisplay, ...state.resultsQueue],
          resultsQueue: [],
        }),
      };
    case 'RESET_QUERY':
      return { ...state, query: '' };
    case 'RESET_BROWSER_HISTORY_CONNECTORS':
      return { ...state, browserHistoryConnectorMap: new Map() };
    case 'UPDATE_POST_FILTERS':
      return { ...state, postFilters: action.postFilters };
    case 'INJECT_PREFETCHED_RESULTS':
      return inject(state, action.results);
    default:
      return action satisfies never;
  }
}

export function isPostFilter({ type }: SearchFilter): boolean {
  return type === 'ocr' || type === 'verified';
}

/** These filters stay on from search to search, and an address may bring others. */
function withPostFiltersOf(
  filters: readonly SearchFilter[],
  active: readonly SearchFilter[],
): readonly SearchFilter[] {
  const others = filters.filter(
    (filter) => isPostFilter(filter) && !active.some(({ type }) => type === filter.type),
  );
  return others.length > 0 ? [...active, ...others] : active;
}

function receive(state: SearchPageState, batch: SearchBatch): SearchPageState {
  const { results, localMixinPosition, annotations, blockRankedResults } = batch;
  const isFirst = state.resultDisplayState === ResultDisplayState.awaitingFirstBatch;
  const added = withoutHeld(state, results);
  const isNuxRanking =
    state.isNuxRanking ||
    (isFirst && !results.some(({ searchResultSource }) => searchResultSource === 'server'));
  const candidates = [...refresh(state.resultsQueue, results), ...added];
  const merged = mergeSearchResults(isFirst ? inOrderOf(results, candidates) : candidates, {
    slottedMergeWeightsConfig: state.slottedMergeWeightsConfig,
    isNuxRanking,
    pinnedCount: isFirst ? localMixinPosition : 0,
  });
  const received: SearchPageState = {
    ...state,
    resultsQueue: merged,
    localMixinPosition,
    annotations,
    blockRankedResults,
    upstreamConnectorCount: batch.upstreamConnectorCount,
    resolvedUpstreamConnectorCount: countUpstreamConnectors(results),
  };
  if (!isFirst) return received;
  return {
    ...received,
    isNuxRanking,
    browserHistoryConnectorMap: withBrowserHistory(state.browserHistoryConnectorMap, added),
    ...(!isNuxRanking && splitFirstBatch(merged, localMixinPosition)),
  };
}

function inject(state: SearchPageState, results: readonly PageResult[]): SearchPageState {
  const added = withoutHeld(state, results);
  if (added.length === 0) return state;
  const merge = (held: readonly PageResult[], pinnedCount: number) =>
    mergeSearchResults([...held, ...added], { ...state, pinnedCount });
  switch (state.resultDisplayState) {
    case ResultDisplayState.complete:
      return {
        ...state,
        resultsToDisplay: merge(state.resultsToDisplay, state.localMixinPosition),
      };
    case ResultDisplayState.awaitingFirstBatch: {
      const merged = merge(state.resultsQueue, state.localMixinPosition);
      return { ...state, ...splitFirstBatch(merged, state.localMixinPosition) };
    }
    default:
      return { ...state, resultsQueue: merge(state.resultsQueue, 0) };
  }
}

function splitFirstBatch(merged: readonly PageResult[], position: number) {
  return {
    resultsToDisplay: merged.slice(0, position),
    resultsQueue: merged.slice(position),
    resultDisplayState: ResultDisplayState.firstBatch,
  };
}

/** Nothing is shown yet because only slower sources have found something. */
export function isHeldBack({ isNuxRanking, resultDisplayState }: SearchPageState): boolean {
  return isNuxRanking && resultDisplayState === ResultDisplayState.awaitingFirstBatch;
}

function showSecondBatch(state: SearchPageState): SearchPageState {
  const { resultsQueue, resultsToDisplay, resultDisplayState, activeSearch } = state;
  if (!activeSearch) return state;
  if (!isHeldBack(state) && resultDisplayState !== ResultDisplayState.firstBatch) return state;
  // Later batches may have pinned another number than are shown.
  const count = Math.max(searchConfig.minPinnedResults - resultsToDisplay.length, 0);
  return {
    ...state,
    resultsToDisplay: [...resultsToDisplay, ...resultsQueue.slice(0, count)],
    resultsQueue: resultsQueue.slice(count),
    resultDisplayState: ResultDisplayState.secondBatch,
  };
}

/** Batches repeat what earlier ones have brought. */
function withoutHeld(
  { resultsQueue, resultsToDisplay }: SearchPageState,
  results: readonly PageResult[],
): PageResult[] {
  const held = [...resultsQueue, ...resultsToDisplay].flatMap(namesOf);
  return firstOfEach(results, namesOf, held);
}

/** A document that was moved has another address, and one that stands in two apps another id. */
const namesOf = (result: PageResult) => [result.uuid, identityOf(result)];

/** What the omnibox has handed over has no score yet: the same result of a batch has. */
function refresh(queue: readonly PageResult[], results: readonly PageResult[]): PageResult[] {
  const latest = new Map(results.map((result) => [identityOf(result), result]));
  return queue.map((result) => latest.get(identityOf(result)) ?? result);
}

/** Equals keep their order, and the omnibox had another one, perhaps of an unfinished query. */
function inOrderOf(results: readonly PageResult[], candidates: readonly PageResult[]) {
  const places = new Map(results.map((result, index) => [identityOf(result), index]));
  const placeOf = (result: PageResult) => places.get(identityOf(result)) ?? results.length;
  return candidates.toSorted((a, b) => placeOf(a) - placeOf(b));
}

function countUpstreamConnectors(results: readonly PageResult[]): number {
  const ids = results
    .filter((result) => sourceOf(result) === 'upstream')
    .flatMap(({ connectorInfo }) => connectorInfo?.connectorId || []);
  return new Set(ids).size;
}

function withBrowserHistory(
  known: ReadonlyMap<string, ConnectorRecord>,
  results: readonly PageResult[],
): ReadonlyMap<string, ConnectorRecord> {
  const found = results.flatMap((result) => {
    const connector = browserHistoryConnectorOf(result);
    const id = connector?.id_attrs?.id;
    return connector && id ? [[id, connector] as const] : [];
  });
  return found.length > 0 ? new Map([...known, ...found]) : known;
}
