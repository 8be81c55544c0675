import type { Observable } from 'rxjs';
import type { ConnectionRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import type { MultimediaSearchMode, QueryAnnotations } from '#services/hvk-api/contract.ts';

/**
 * Where a result was found: by the cloud, in a connected app itself, on this machine (files, tabs and
 * visited pages) or in the index that searches by meaning.
 */
export type SearchResultSource = 'server' | 'upstream' | 'local_cache' | 'wharl';

export interface FoundResult extends SearchResult {
  searchResultSource: SearchResultSource;
  /** From 0 to 1, and 1 for those pinned to the top. Results of the media block have none. */
  score?: number;
  /** Milliseconds until its source answered. */
  latency?: number;
}

/** All that was found so far, each document once. */
export interface SearchBatch {
  /** The cloud's first, in its own order; then those of each other source. */
  results: FoundResult[];
  /** So many results at the start stay where they are; others may be mixed in after them. */
  localMixinPosition: number;
  annotations?: QueryAnnotations | undefined;
  /** Media that the cloud ranked as a block of their own. */
  blockRankedResults: FoundResult[];
  /** Connected apps that are being searched. */
  upstreamConnectorCount: number;
}

export interface SearchOptions {
  disableSpellCorrection?: boolean;
  messagesVerticalEnabled?: boolean;
  multimediaVerticalEnabled?: boolean;
  searchBlockRankingEnabled?: boolean;
  disableNlpQueryUnderstanding?: boolean;
  /** What `fetchUploadQueryImage` has answered. */
  queryImageEmbedding?: unknown;
  queryImageId?: string;
  multimediaSearchMode?: MultimediaSearchMode;
  /** Least relevance of a result of the cloud that is pinned. Without it the first ones are. */
  localMixinThreshold?: number;
  /** False leaves out the files of this machine. */
  isLocalFilesEnabled?: boolean;
  /** True keeps the query out of the recent ones. */
  shouldSkipCache?: boolean;
}

/** The full search, over all sources. Runs in a worker of its own. */
export interface SearchService {
  /**
   * A batch when the cloud has answered and whenever another source adds to it. Ends when all have
   * answered or run out of time. When the cloud fails, it fails after what the others have found; that is
   * a "SearchTimeoutError" when the cloud has said nothing for 20 s.
   */
  performSearch(
    query: string,
    connections: readonly ConnectionRecord[],
    filters?: readonly SearchFilter[],
    options?: SearchOptions,
  ): Observable<SearchBatch>;
}

declare module '#mesh/services.ts' {
  interface Services {
    search: SearchService;
  }
}
