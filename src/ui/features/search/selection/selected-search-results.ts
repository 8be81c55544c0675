/*
 * Holds the selected results in one atom that all lists of the page share, and offers hooks to
 * read and change it. Readers subscribe to the whole map or to the uuids derived from it. Changes
 * go through toggle and clear, which replace the map and report the event.
 */
import { atom, useAtomValue, useStore } from 'jotai';
import { useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { describeFilters } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import {
  resultDeselectedEvent,
  resultSelectedEvent,
  selectionClearedEvent,
} from '../search-page-events.ts';

type Selection = ReadonlyMap<string, PageResult>;

/** By uuid, in the order in which they were selected. */
const selectionAtom = atom<Selection>(new Map());
/**
 * Recomputed whenever the map is replaced, so the two can't drift apart.
 */
const selectedUuidsAtom = atom((get): ReadonlySet<string> => new Set(get(selectionAtom).keys()));

export function useSelectedSearchResults(): Selection {
  return useAtomValue(selectionAtom);
}

export function useSelectedUuids(): ReadonlySet<string> {
  return useAtomValue(selectedUuidsAtom);
}

/** Changes what is selected on the page, in whichever list it stands, and tells analytics. */
export function useResultSelection() {
  const store = useStore();
  const { surface, veskExperience } = useEnvironmentContext();
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  // The actions read the store when called instead of subscribing, so a component that only
  // changes the selection isn't drawn again by each change.
  return useMemo(() => {
    // The session id is looked up for each event, since it may change while the memoized actions
    // live on.
    const describe = (properties: Record<string, unknown>) => ({
      ...properties,
      veskSurface: surface,
      veskExperience,
      featureLine: 'search',
      searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
    });
    return {
      toggle(result: PageResult, activeFilters: readonly SearchFilter[]) {
        const { uuid: resultUuid, fileTypeInfo } = result;
        // A copy, because jotai tells subscribers only when the value is another object.
        const selection = new Map(store.get(selectionAtom));
        // delete returns true only if the uuid was there, so it serves as the test as well.
        if (selection.delete(resultUuid)) {
          reportQepEvent(resultDeselectedEvent(describe({ resultUuid })));
        } else {
          // A result that is ticked again goes to the end of the order.
          selection.set(resultUuid, result);
          const fileTypeCategory = fileTypeInfo?.id;
          const filters = describeFilters(activeFilters);
          reportQepEvent(
            resultSelectedEvent(describe({ resultUuid, fileTypeCategory, activeFilters: filters })),
          );
        }
        store.set(selectionAtom, selection);
      },
      /** Silently when something was done with the selection, which is told by itself. */
      clear({ isSilent = false } = {}) {
        // With nothing selected there is neither a change nor an event, so clearing twice is
        // harmless.
        if (store.get(selectionAtom).size === 0) return;
        store.set(selectionAtom, new Map());
        if (!isSilent) reportQepEvent(selectionClearedEvent(describe({})));
      },
    };
  }, [store, surface, veskExperience, reportQepEvent, searchSessionManager]);
}
