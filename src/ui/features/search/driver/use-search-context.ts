/*
 * Connects React to the one SearchDriver of the window. Views that use the hook share its state,
 * so a search started in one shows in all of them. Searches go out through handleSearch, which
 * adds the experiment's weights and the developers' flags; what comes back passes through the post
 * filters before views see it.
 */
import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { verificationOf } from '#ui/features/results/entry.ts';
import { useMagicFlags } from '#ui/page/flags/magic-flags.ts';
import { useFeatureValueWithExposure } from '#ui/page/flags/use-feature.ts';
import type { PageResult } from './page-result.ts';
import { type SearchCallOptions, SearchDriver } from './search-driver.ts';
import type { SearchPageState } from './search-state.ts';

/** The full search of this window. */
export const searchDriver = new SearchDriver();

export type SearchContext = ReturnType<typeof useSearchContext>;

/** What the window searches for and has found, and how to search for something else. */
export function useSearchContext() {
  const state = useSyncExternalStore(searchDriver.subscribe, searchDriver.getState);
  const [weights, logExposure] = useFeatureValueWithExposure(
    'vesk_2026_03_17_slotted_merge_weights',
  );
  const { string: magicFlags } = useMagicFlags();
  const handleSearch = useCallback(
    (query: string, filters?: readonly SearchFilter[], options?: SearchCallOptions) => {
      // Exposure to the experiment is logged when a search is sent off, not when a view merely
      // renders.
      logExposure();
      // Weights and flags come after the caller's options and replace any given there.
      searchDriver.handleSearch(query, filters, {
        ...options,
        slottedMergeWeightsConfig: weights,
        magicFlags,
      });
    },
    [weights, logExposure, magicFlags],
  );
  const { resultsToDisplay, postFilters, blockRankedResults, browserHistoryConnectorMap } = state;
  // Post filters work on rows that are already shown, so switching one needs no new search. The
  // unfiltered rows are still used below to tell whether the list is cut off.
  const results = useMemo(
    () => applyPostFilters(resultsToDisplay, postFilters),
    [resultsToDisplay, postFilters],
  );
  return useMemo(
    () => ({
      query: state.query,
      filters: state.filters,
      postFilters,
      multimediaSearchMode: state.multimediaSearchMode,
      loading: state.loading,
      error: state.error,
      annotations: state.annotations,
      resultDisplayState: state.resultDisplayState,
      results,
      /** There may be more of everything, also of what filters leave of the results. */
      isCutOff: resultsToDisplay.length >= searchConfig.maxResultsToDisplay,
      blockRankedResults: blockRankedResults ?? [],
      browserHistoryConnectors: [...browserHistoryConnectorMap.values()],
      shouldShowVerifiedFilter:
        postFilters.some(({ type }) => type === 'verified') ||
        resultsToDisplay.some((result) => verificationOf(result)),
      handleSearch,
      injectPrefetchedResults: searchDriver.injectPrefetchedResults,
      resetQuery: searchDriver.resetQuery,
      updatePostFilters: searchDriver.updatePostFilters,
      logTTFR: searchDriver.logTTFR,
    }),
    [
      state,
      postFilters,
      results,
      resultsToDisplay,
      blockRankedResults,
      browserHistoryConnectorMap,
      handleSearch,
    ],
  );
}

export function applyPostFilters(
  results: SearchPageState['resultsToDisplay'],
  postFilters: readonly SearchFilter[],
): readonly PageResult[] {
  const isOn = (wanted: SearchFilter['type']) => postFilters.some(({ type }) => type === wanted);
  // With both filters on, a result must pass both. The cut comes last: with a limit of 3 and only
  // the fourth and fifth result verified, cutting first would leave nothing to show.
  return results
    .filter((result) => !isOn('ocr') || result.ocrResult?.matchedOnOcr === true)
    .filter((result) => !isOn('verified') || verificationOf(result))
    .slice(0, searchConfig.maxResultsToDisplay);
}
