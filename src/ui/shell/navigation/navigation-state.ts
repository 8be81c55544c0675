import { atom } from 'jotai';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const storageKey = 'globalNavIsCollapsed';

/** Below this the navigation has no room of its own: unfolded it lies over the page. */
const narrowWindow = matchMedia('(width < 800px)');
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

/** Beside the page as far as there is room: whole or its icons alone; else a bar above the page. */
export const navigationFormAtom = atom((get): 'column' | 'rail' | 'bar' => {
  if (get(isTinyAtom)) return 'bar';
  return get(isNarrowAtom) ? 'rail' : 'column';
});

const isColumnCollapsedAtom = atom(readLocalStorageJson(storageKey) === true);
const isOpenOverPageAtom = atom(false);

/** Whether the navigation shows its icons alone. Remembered, but for narrow windows. */
export const globalNavIsCollapsed = atom(
  (get) => (get(isNarrowAtom) ? !get(isOpenOverPageAtom) : get(isColumnCollapsedAtom)),
  (get, set, isCollapsed: boolean) => {
    if (get(isNarrowAtom)) return set(isOpenOverPageAtom, !isCollapsed);
    set(isColumnCollapsedAtom, isCollapsed);
    localStorage.setItem(storageKey, JSON.stringify(isCollapsed));
  },
);

/** Puts the navigation away where it lies over the page. */
export const leaveNavigationAtom = atom(null, (_get, set) => set(isOpenOverPageAtom, false));
