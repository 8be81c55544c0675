import { useCallback, useEffect, useMemo, useRef } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { isRecord } from '#mesh/is-record.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import {
  buildSearchPageUrl,
  parseSearchPageParams,
  type SearchPageOptions,
} from '#typeahead/search-filters/search-page-url.ts';
import {
  getImageSearchCarryOver,
  type SearchedImage,
} from '#typeahead/search-filters/searched-image.ts';
import { submissionTime } from '#ui/features/omnibox/entry.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import type { PageResult } from '../driver/page-result.ts';

/** What whoever leads to the page hands over beside the address. */
export interface SearchNavigationState extends SearchedImage {
  /** What was found for the query already. Counts only for this visit. */
  prefetchedResults?: readonly PageResult[];
  /** When the user has sent the query off, by `submissionTime`. */
  querySubmissionTimestamp?: number;
  /** The page shows the results already. */
  isSearched?: boolean;
}

export function isImageSearch(state: SearchNavigationState): boolean {
  return Boolean(state.imagePreviewUrl || state.queryImageEmbedding || state.imageFileName);
}

/** What is searched for stands in the address, so that it can be gone back to and kept. */
export function useSearchAddress() {
  const { search, state } = useLocation();
  const params = useMemo(() => parseSearchPageParams(new URLSearchParams(search)), [search]);
  const navigation: SearchNavigationState = isRecord(state) ? state : {};
  return { params, navigation };
}

export type SearchHandler = (
  query: string,
  filters?: readonly SearchFilter[],
  options?: SearchPageOptions,
) => void;

/** Searches for something else by going to its address. */
export function useGoToSearch(): SearchHandler {
  const navigate = useNavigate();
  const { navigation } = useSearchAddress();
  const latestNavigation = useRef(navigation);
  useEffect(() => {
    latestNavigation.current = navigation;
  });
  const { searchAttemptSessionManager } = useAnalytics();
  return useCallback(
    (query, filters = [], options = {}) => {
      searchAttemptSessionManager.updateProperties({ searchSurface: 'result_page' });
      // Typed operators stand for filters that may be gone now.
      void navigate(buildSearchPageUrl(stripOperatorTokens(query), filters, options), {
        state: {
          querySubmissionTimestamp: submissionTime(),
          ...getImageSearchCarryOver(latestNavigation.current, filters),
          // Otherwise the launcher would send the user to the main window.
          ...(isLauncherWindow && { doNotIntercept: true }),
        },
      });
    },
    [navigate, searchAttemptSessionManager],
  );
}
