import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';

/** A page that the user has visited. */
export interface LocalIndexDocument {
  /** Id that is made from the page's canonical address. */
  id: string;
  url: string;
  title: string;
  content: string;
  /** When it was visited, in milliseconds since the epoch. */
  lastUpdated: number;
  /** Type of the connected app that the address belongs to. */
  connectorName?: string | undefined;
}

export interface LocalIndexSearchOptions {
  filters?: readonly SearchFilter[];
  /** Also finds words that begin with those of the query. */
  prefixSearch?: boolean;
  skipHighlights?: boolean;
}

/**
 * Full text index of visited pages, in the main process. It stands aside while the index that
 * searches by meaning is there: then it takes nothing and finds nothing.
 */
export interface LocalSearchService {
  searchLocalIndex(query: string, options?: LocalIndexSearchOptions): Promise<SearchResult[]>;
  addToLocalIndexBatch(documents: readonly LocalIndexDocument[]): Promise<void>;
  clearLocalIndex(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-local-search': LocalSearchService;
  }
}
