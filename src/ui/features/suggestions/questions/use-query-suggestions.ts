import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { getp } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type {
  CachedSuggestion,
  CachedSuggestionsOptions,
} from '#services/query-suggestions/contract.ts';

const log = tagged('useQuerySuggestions');

/** A place where one will be has an empty text. */
export type ShownSuggestion = Pick<CachedSuggestion, 'text'> & Partial<CachedSuggestion>;

export interface UseQuerySuggestionsOptions {
  /** How many questions there is room for. */
  maxSuggestions: number;
  /** What the questions shall be about. */
  options: Omit<CachedSuggestionsOptions, 'maxSuggestions' | 'cacheCapacityUsefulnessThreshold'>;
  /** Asks the cloud for no more questions than there is room for. */
  shouldFetchMaxSuggestions?: boolean;
  /** So many kept ones are enough; by default as many as there are places. */
  cacheThreshold?: number;
  /** Questions that fill the room which is left. */
  demoSuggestions?: readonly ShownSuggestion[];
  /** Shows nothing else where there are three of them, for demonstrations. */
  showsOnlyDemo?: boolean;
  /** Set in the side panel of a file, folder or stack: which of them it is, by its key. */
  kqzMode?: { isKqz: boolean; scopeKey: string };
}

export interface QuerySuggestionsState {
  isLoading: boolean;
  querySuggestions: readonly ShownSuggestion[];
  errorMessage: string | undefined;
}

/** Questions that the user may want to ask: empty places at first, asked for once for each subject. */
export function useQuerySuggestions({
  maxSuggestions,
  options,
  shouldFetchMaxSuggestions = false,
  cacheThreshold = maxSuggestions,
  demoSuggestions = noSuggestions,
  showsOnlyDemo = false,
  kqzMode,
}: UseQuerySuggestionsOptions): QuerySuggestionsState {
  const { stackId, documentIds, documentInfos, kqzSearchScope } = options;
  const { data, isPending } = useQuery({
    queryKey: [
      'querySuggestions',
      { stackId, documentIds, documentInfos, kqzSearchScope, maxSuggestions },
      kqzMode?.scopeKey,
    ],
    queryFn: () =>
      fetchSuggestions({
        ...options,
        ...(shouldFetchMaxSuggestions && { maxSuggestions }),
        cacheCapacityUsefulnessThreshold: cacheThreshold,
        shouldHydrateCache: true,
      }),
    // The service keeps them, and knows which were used meanwhile.
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
  });

  const querySuggestions = useMemo(() => {
    if (showsOnlyDemo && demoSuggestions.length === 3) return demoSuggestions;
    const fetched: readonly ShownSuggestion[] = isPending
      ? Array.from({ length: maxSuggestions }, () => ({ text: '' }))
      : (data?.suggestions.slice(0, maxSuggestions) ?? []);
    const places = Math.max(0, maxSuggestions - fetched.length);
    return [...fetched, ...demoSuggestions.slice(0, places)];
  }, [isPending, data, demoSuggestions, showsOnlyDemo, maxSuggestions]);

  return { isLoading: isPending, querySuggestions, errorMessage: data?.error };
}

const noSuggestions: readonly ShownSuggestion[] = [];

/** Never fails. Suggestions may come along with an error. */
async function fetchSuggestions(options: CachedSuggestionsOptions) {
  try {
    const answer = await getp('query-suggestions').getCachedQuerySuggestionsOrFetch(options);
    const { suggestions, error } = answer;
    if (error && hasCrashReporterClient()) crashReporterClient.captureException(new Error(error));
    log.debug('Retrieved query-suggestions size: ', { size: suggestions.length });
    // Questions that everybody gets are no suggestions for this user.
    return { suggestions: suggestions.filter((it) => !it.isStaticSuggestion), error };
  } catch (error) {
    log.debug('Fetching query suggestions failed', error);
    return { suggestions: [], error: undefined };
  }
}
