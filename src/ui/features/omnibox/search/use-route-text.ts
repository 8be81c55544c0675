/*
 * Carries the address over into the omnibox: the mode follows the path, and the text follows the
 * query and filters in the URL. Leaving the page of results empties the field, while arriving
 * there fills it. The launcher takes part in the mode only and keeps its text.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import { useLayoutEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { searchAttemptSessionManager } from '#analytics/sessions/session-managers.ts';
import {
  parseSearchPageParams,
  queryTextFromSearchPage,
} from '#typeahead/search-filters/search-page-url.ts';
import { useOmniboxScope } from '../state/omnibox-state.ts';
import type { OmniboxSurface } from '../surface.ts';
import { knownFiltersByIdAtom } from './known-filters.ts';
import type { Typeahead } from './use-typeahead.ts';

const resultsPath = '/search_results';

/** On the page of results the field holds what was searched for, and elsewhere it begins empty. */
export function useRouteText({ setText }: Typeahead, surface: OmniboxSurface): void {
  const { pathname, search } = useLocation();
  const allFiltersById = useAtomValue(knownFiltersByIdAtom);
  const setMode = useSetAtom(useOmniboxScope().modeAtom);
  // Empty at first, so the first run of the effect can't take itself for a departure from the
  // results.
  const lastPath = useRef('');
  const { query, filters } = parseSearchPageParams(new URLSearchParams(search));
  const shown = queryTextFromSearchPage({ query, filters, allFiltersById });
  const isOnResults = pathname === resultsPath;

  useLayoutEffect(() => setMode(isOnResults ? 'find' : 'default'), [setMode, isOnResults]);
  useLayoutEffect(() => {
    // Going from one ordinary page to another leaves alone what is typed. The path is stored only
    // after this comparison, or the departure would go unnoticed.
    if (lastPath.current === resultsPath && !isOnResults && !surface.isLauncher) setText('');
    lastPath.current = pathname;
  }, [pathname, isOnResults, surface.isLauncher, setText]);
  useLayoutEffect(() => {
    // With nothing to show, the field stays as it is.
    if (surface.isLauncher || !isOnResults || !shown) return;
    const attempt = searchAttemptSessionManager.getSession()?.properties;
    setText(shown, attempt?.query === query && attempt.isTypeahead === true);
  }, [isOnResults, shown, query, surface.isLauncher, setText]);
}
