/*
 * Keeps mode, text and the filters of the results in step with the address. The path seen last
 * lives in the store and not in the component, so that an omnibox that has just been mounted can
 * tell that the user comes from the results. The launcher's text is left alone.
 */
import { atom, useAtomValue, useSetAtom, useStore } from 'jotai';
import { useLayoutEffect, useMemo } from 'react';
import { useLocation } from 'react-router';
import { searchAttemptSessionManager } from '#analytics/sessions/session-managers.ts';
import {
  parseSearchPageParams,
  queryTextFromSearchPage,
} from '#typeahead/search-filters/search-page-url.ts';
import { useOmniboxScope } from '../state/omnibox-state.ts';
import type { OmniboxSurface } from '../surface.ts';
import { filtersOfResultsAtom, knownFiltersByIdAtom } from './known-filters.ts';
import type { Typeahead } from './use-typeahead.ts';

const resultsPath = '/search_results';
/**
 * A shared array keeps its identity, so setting it again off the results changes nothing.
 */
const noFilters: never[] = [];
/** Each page has an omnibox of its own, which doesn't know where the user was before. */
const lastPathAtom = atom('');

/** On the page of results the field holds what was searched for, and elsewhere it begins empty. */
export function useSyncTypeaheadQueryWithRoute(
  { setText }: Typeahead,
  surface: OmniboxSurface,
): void {
  const { pathname, search } = useLocation();
  const allFiltersById = useAtomValue(knownFiltersByIdAtom);
  const setMode = useSetAtom(useOmniboxScope().modeAtom);
  const store = useStore();
  // `filters` is a dependency of an effect below. Parsed anew in each render, it would be another
  // array each time and run that effect again.
  const { query, filters } = useMemo(
    () => parseSearchPageParams(new URLSearchParams(search)),
    [search],
  );
  const shown = queryTextFromSearchPage({ query, filters, allFiltersById });
  const isOnResults = pathname === resultsPath;

  const setFilters = useSetAtom(filtersOfResultsAtom);
  useLayoutEffect(
    () => setFilters(isOnResults ? filters : noFilters),
    [setFilters, isOnResults, filters],
  );
  useLayoutEffect(() => setMode(isOnResults ? 'find' : 'default'), [setMode, isOnResults]);
  useLayoutEffect(() => {
    // Read from the store without subscribing, so storing the path causes no render here. From
    // `/search_results` to `/` the field is emptied, even if another omnibox stored the path.
    if (store.get(lastPathAtom) === resultsPath && !isOnResults && !surface.isLauncher) setText('');
    store.set(lastPathAtom, pathname);
  }, [store, pathname, isOnResults, surface.isLauncher, setText]);
  useLayoutEffect(() => {
    // An empty text is passed on as well: results without a query empty the field.
    if (surface.isLauncher || !isOnResults) return;
    const attempt = searchAttemptSessionManager.getSession()?.properties;
    setText(shown, attempt?.query === query && attempt.isTypeahead === true);
  }, [isOnResults, shown, query, surface.isLauncher, setText]);
}
