import type { SearchRequest } from '#api/routes/search.ts';

/** Keeps what the last search was, so that users can tell the cloud how good its results are. */
export interface RelevanceSnapshotService {
  cacheLastSearchRequestArguments(
    searchArguments: Pick<SearchRequest, 'query_text' | 'filters'>,
  ): Promise<void>;
  cacheLastSearchRequestId(searchRequestId: string): Promise<void>;
  /** Sends both to the cloud, together with the id of what the user reports. */
  saveRelevanceSnapshot(traceId: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'relevance-snapshot': RelevanceSnapshotService;
  }
}
