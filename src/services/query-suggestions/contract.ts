import type { Observable } from 'rxjs';
import type {
  QuerySuggestionRecord,
  QuerySuggestionsArguments,
  QuerySuggestionsBatch,
  QuerySuggestionsError,
} from '#services/hvk-api/contract.ts';

/** What the questions shall be about. Without any of the first five: whatever suits the user. */
export interface QuerySuggestionsOptions {
  userQuery?: string | undefined;
  documentIds?: string[] | undefined;
  documentInfos?: QuerySuggestionsArguments[10] | undefined;
  stackId?: string | undefined;
  kqzSearchScope?: string | undefined;
  /** Names the feature that asks. */
  source?: string | undefined;
  maxSuggestions?: number | undefined;
  experimentSetting?: string | undefined;
  clientContext?: QuerySuggestionsArguments[4] | undefined;
  debug?: boolean | undefined;
  retriever?: string | undefined;
}

export interface CachedSuggestionsOptions extends QuerySuggestionsOptions {
  /** With so many kept ones the cloud isn't asked. */
  cacheCapacityUsefulnessThreshold?: number | undefined;
  /** Keeps what the cloud answers. */
  shouldHydrateCache?: boolean | undefined;
  /** Asks the cloud even if it has just failed several times. */
  shouldBypassCircuitBreaker?: boolean | undefined;
}

export interface CachedSuggestion extends QuerySuggestionRecord {
  /** The user has asked it. */
  isUsed?: boolean;
}

export interface SuggestionsAnswer {
  suggestions: CachedSuggestion[];
  /** What went wrong. There may be suggestions all the same. */
  error?: string | undefined;
}

/**
 * Questions that the user may want to ask. They are kept on this machine, since the cloud takes long to
 * think of them. Runs in the main process.
 */
export interface QuerySuggestionsService {
  /** Asks the cloud. Never fails: the last batch of a failed question has an error. */
  genQuerySuggestions(
    options?: QuerySuggestionsOptions,
  ): Observable<QuerySuggestionsBatch | QuerySuggestionsError>;
  /** Emits one answer. */
  getCachedQuerySuggestionsOrFetch(
    options?: CachedSuggestionsOptions,
  ): Observable<SuggestionsAnswer>;
  setQuerySuggestionsToCacheScope(
    options: QuerySuggestionsOptions,
    suggestions: readonly CachedSuggestion[],
  ): void;
  invalidateCacheScope(options: QuerySuggestionsOptions): void;
  startSyncQuerySuggestions(): void;
  cancelSyncQuerySuggestions(): void;
  /** Suggestions with this text aren't offered any more. */
  markQuerySuggestionAsUsed(text: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'query-suggestions': QuerySuggestionsService;
  }
}
