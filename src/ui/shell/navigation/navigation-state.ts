import { atom, useSetAtom } from 'jotai';
import { useLayoutEffect } from 'react';
import { isBoolean, storedAtom } from '#ui/page/settings/stored-atom.ts';

/** Below this the navigation has no room of its own: unfolded it lies over the page. */
const narrowWindow = matchMedia('(width < 800px)');
/** Below this two things beside each other, such as a chat and its draft, need the room of the navigation. */
const crowdedWindow = matchMedia('(width < 1280px)');
/** Below this there isn't even room for its icons, as in a zoomed page. */
const tinyWindow = matchMedia('(width < 560px)');

const follows = (query: MediaQueryList) => {
  const state = atom(query.matches);
  state.onMount = (set) => {
    const follow = () => set(query.matches);
    follow();
    query.addEventListener('change', follow);
    return () => query.removeEventListener('change', follow);
  };
  return state;
};
const isNarrowAtom = follows(narrowWindow);
const isTinyAtom = follows(tinyWindow);
const isUnderCrowdedWidthAtom = follows(crowdedWindow);

/** Beside the page as far as there is room: whole or its icons alone; else a bar above the page. */
export const navigationFormAtom = atom((get): 'column' | 'rail' | 'bar' => {
  if (get(isTinyAtom)) return 'bar';
  return get(isNarrowAtom) ? 'rail' : 'column';
});

const isColumnCollapsedAtom = storedAtom('globalNavIsCollapsed', false, isBoolean);
const isOpenOverPageAtom = atom(false);

/** How many parts of the page stand beside another one, and whether the user wants to see both and the navigation. */
const neighbourCountAtom = atom(0);
const isOpenBesideNeighboursAtom = atom(false);
const isCrowdedAtom = atom((get) => get(neighbourCountAtom) > 0 && get(isUnderCrowdedWidthAtom));

/** While the calling component is there, the navigation folds where there is little room. */
export function useFoldedNavigation(): void {
  const setCount = useSetAtom(neighbourCountAtom);
  const setIsOpen = useSetAtom(isOpenBesideNeighboursAtom);
  useLayoutEffect(() => {
    setCount((count) => count + 1);
    return () => {
      setCount((count) => count - 1);
      setIsOpen(false);
    };
  }, [setCount, setIsOpen]);
}

/** The same as a component, for a place that is only drawn while there is something beside the page. */
export function FoldedNavigation(): null {
  useFoldedNavigation();
  return null;
}

/** Whether the navigation shows its icons alone. Remembered where there is room for all of it. */
export const globalNavIsCollapsed = atom(
  (get) => {
    if (get(isNarrowAtom)) return !get(isOpenOverPageAtom);
    return get(isCrowdedAtom) ? !get(isOpenBesideNeighboursAtom) : get(isColumnCollapsedAtom);
  },
  (get, set, isCollapsed: boolean) => {
    if (get(isNarrowAtom)) return set(isOpenOverPageAtom, !isCollapsed);
    if (get(isCrowdedAtom)) return set(isOpenBesideNeighboursAtom, !isCollapsed);
    set(isColumnCollapsedAtom, isCollapsed);
  },
);

/** Puts the navigation away where it lies over the page. */
export const leaveNavigationAtom = atom(null, (_get, set) => set(isOpenOverPageAtom, false));
