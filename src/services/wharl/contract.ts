import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import type { JsonCondition } from '#services/connectors/update-time-conditions.ts';

/** A document that shall be found by what it is about. */
export interface WharlIndexEntry {
  /** Given back when it is found. Needs an id and a title. */
  searchResult: SearchResult;
  contentToIndex: string;
  /** Lengths of the parts that the content consists of. */
  contentLengths?: readonly number[];
}

export interface WharlSearchOptions {
  filters?: readonly SearchFilter[];
  /** Most results that are wanted, 100 when absent. */
  topK?: number;
  /** Further conditions on what is stored. All have to hold. */
  wharlSqlFilters?: readonly JsonCondition[];
}

/**
 * Index of this machine that finds documents by their meaning, without the network. Runs in
 * the worker of the full search. Where it is unavailable or switched off it takes and finds nothing.
 */
export interface WharlService {
  /** Adds entries. They can be found a few seconds after the last addition. */
  addToWharl(entries: readonly WharlIndexEntry[]): Promise<void>;
  removeFromWharl(results: readonly SearchResult[]): Promise<void>;
  /** The best first, with `relevanceScore` from 0 to 1. Never fails. */
  searchWharl(query: string, options?: WharlSearchOptions): Promise<SearchResult[]>;
  /** Whether this machine can run it, switched on or not. */
  isWharlAvailable(): Promise<boolean>;
  /**
   * When the index last began empty, in milliseconds since 1970: it has nothing that was added before,
   * however long ago that was. 0 while it is unavailable or switched off.
   */
  getWharlBeginning(): Promise<number>;
  clearWharl(): Promise<void>;
  /** Removes all that fulfils every condition. Without any it removes nothing. Fails when it can't. */
  deleteFromWharl(options: Pick<WharlSearchOptions, 'wharlSqlFilters'>): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    wharl: WharlService;
  }
}
