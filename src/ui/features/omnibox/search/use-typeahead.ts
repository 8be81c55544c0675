import { atom, useAtom, useAtomValue, useStore } from 'jotai';
import {
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { SearchAttemptEndReason } from '#analytics/sessions/session-managers.ts';
import { get } from '#mesh/services.ts';
import type { TypeaheadConfig } from '#typeahead/model.ts';
import { countedFromNow } from '#typeahead/search-filters/filter-options.ts';
import { filtersFromQuery } from '#typeahead/search-filters/filters-from-query.ts';
import { isSameData } from '#ui/page/is-same-data.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';
import {
  type TypeaheadAnalytics,
  useTypeaheadAnalytics,
} from '../analytics/use-typeahead-analytics.ts';
import { useOmniboxScope } from '../state/omnibox-state.ts';
import type { OmniboxSurface } from '../surface.ts';
import { useRowsOfNow } from './calendar-events.ts';
import { knownFiltersAtom } from './known-filters.ts';
import { narrowRows } from './narrow-rows.ts';
import { TypeaheadSearch } from './typeahead-search.ts';
import { useTypeaheadConfig, withoutDefaults } from './use-typeahead-config.ts';

export interface TypeaheadOptions {
  surface: OmniboxSurface;
  /** The omnibox has a text of its own. All others of the window share theirs. */
  isInstanced?: boolean;
  /** Settings in which the searches of an instance differ from the others. */
  instanceConfig?: Partial<TypeaheadConfig> | undefined;
  /** For analytics, like the next three. */
  featureLine: string;
  actionSurfaceComponent?: string;
  veskActionSurface?: string | undefined;
  tashenActionSurface: 'launcher' | 'persistent' | 'modal' | 'sources_search';
  /** The query that the omnibox opens with. */
  initialQuery?: string | undefined;
  startOpen?: boolean;
}

export type Typeahead = ReturnType<typeof useTypeahead>;

/** Kept while the user goes from page to page. */
const sharedTextAtom = atom('');

/** One omnibox: what is typed into it, and the rows for it. */
export function useTypeahead({
  surface,
  isInstanced = false,
  instanceConfig,
  featureLine,
  actionSurfaceComponent,
  veskActionSurface,
  tashenActionSurface,
  initialQuery,
  startOpen = false,
}: TypeaheadOptions) {
  const { modeAtom } = useOmniboxScope();
  const store = useStore();
  const mode = useAtomValue(modeAtom);
  const { config, latest } = useTypeaheadConfig({
    surface,
    tashenActionSurface,
    initialQuery,
    instanceConfig: isInstanced ? instanceConfig : undefined,
  });
  const { createSearchQueryId, clearSearchQueryId } = useSearchQueryId();
  const latestAnalytics = useRef<TypeaheadAnalytics>(undefined);

  const [search] = useState(
    () =>
      new TypeaheadSearch(
        {
          search: ({ text, mode, filters }) =>
            get('typeahead-search').search(
              text,
              mode,
              // They may stand in the field since yesterday.
              filters.map(countedFromNow),
              withoutDefaults(latest.current),
            ),
          narrow: (rows, query) => narrowRows(rows, query, latest.current),
          onRows(text, rows) {
            if (text) latestAnalytics.current?.onResultsReturned(createSearchQueryId(), text, rows);
            else clearSearchQueryId();
          },
          onEnd: (text, rows) => latestAnalytics.current?.onResultsReturnedComplete(text, rows),
        },
        {
          text: initialQuery ?? (isInstanced ? '' : store.get(sharedTextAtom)),
          mode,
          filters: [],
          isOpen: false,
        },
      ),
  );
  const found = useSyncExternalStore(search.subscribe, search.getState);
  const { text, isAnswered, visit, cloudFailure, lastEffectiveQuery } = found;
  const rows = useRowsOfNow(found.rows, surface.isLauncher);
  const analytics = useTypeaheadAnalytics({
    query: text,
    rows,
    featureLine,
    actionSurfaceComponent,
    veskActionSurface,
  });
  useLayoutEffect(() => {
    latestAnalytics.current = analytics;
  });

  const [wantsOpen, setIsOpen] = useState(startOpen);
  const isLauncherList = surface.isLauncher && !surface.isOnResults;
  // Where the launcher shows all results, a list over them would hide what was asked for.
  const isOpen = surface.isLauncher ? isLauncherList : wantsOpen;
  const filters = useActiveFilters(text);
  // Before the drawing: no frame may show rows of another mode.
  useLayoutEffect(() => search.change({ mode, filters }), [search, mode, filters]);
  useLayoutEffect(() => search.setIsOpen(isOpen), [search, isOpen]);
  useEffect(() => () => search.stop(), [search]);
  const { recentChats, calendarEvents } = config;
  // biome-ignore lint/correctness/useExhaustiveDependencies: chats and meetings are offered at rest.
  useEffect(() => {
    if (!search.getState().text) search.reload();
  }, [search, recentChats, calendarEvents]);

  const reportText = useTextReport(featureLine);
  const setText = useCallback(
    (newText: string, isTypeahead = true) => {
      search.change({ text: newText });
      if (!isInstanced) store.set(sharedTextAtom, newText);
      reportText(newText, isTypeahead);
    },
    [search, store, isInstanced, reportText],
  );
  const reset = useCallback(() => {
    setText('');
    setIsOpen(false);
  }, [setText]);

  return useMemo(
    () => ({
      text,
      rows,
      /** The rows are an answer to the text. */
      isAnswered,
      visit,
      cloudFailure,
      lastEffectiveQuery,
      isOpen,
      mode,
      filters,
      config: latest,
      search,
      setText,
      setIsOpen,
      reset,
      analytics,
    }),
    [
      text,
      rows,
      isAnswered,
      visit,
      cloudFailure,
      lastEffectiveQuery,
      isOpen,
      mode,
      filters,
      latest,
      search,
      setText,
      reset,
      analytics,
    ],
  );
}

/** The filters that the typed operators stand for. They stay the same object while nothing changes. */
function useActiveFilters(text: string) {
  const known = useAtomValue(knownFiltersAtom);
  const [filters, setFilters] = useAtom(useOmniboxScope().activeFiltersAtom);
  const named = filtersFromQuery(text, filters, known);
  const current = isSameData(named, filters) ? filters : named;
  useLayoutEffect(() => setFilters(current), [setFilters, current]);
  return current;
}

/** Each thing that somebody looks for is an attempt within the search session. */
function useTextReport(featureLine: string) {
  const { searchAttemptSessionManager, searchSessionManager } = useAnalytics();
  return useCallback(
    async (text: string, isTypeahead: boolean) => {
      if (!text) {
        if (searchAttemptSessionManager.getSession()?.properties.query) {
          await searchAttemptSessionManager.endSession(
            SearchAttemptEndReason.QUERY_MANUALLY_CLEARED,
          );
        }
        return;
      }
      const attempt = await searchAttemptSessionManager.extendOrCreateSession('type_query');
      searchAttemptSessionManager.updateProperties({
        query: text,
        isTypeahead,
        featureLine: attempt?.properties.featureLine ?? featureLine,
      });
      searchSessionManager.updateProperties({
        hasQuery: true,
        featureLine: searchSessionManager.getSession()?.properties.featureLine ?? featureLine,
      });
    },
    [searchAttemptSessionManager, searchSessionManager, featureLine],
  );
}
