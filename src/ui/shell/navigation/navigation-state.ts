import { atom } from 'jotai';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const storageKey = 'globalNavIsCollapsed';
const isNarrow = () => innerWidth < 800;

const collapsedAtom = atom(isNarrow() || readLocalStorageJson(storageKey) === true);

/** Whether the navigation shows its icons alone. Remembered, but for narrow windows. */
export const globalNavIsCollapsed = atom(
  (get) => get(collapsedAtom),
  (_get, set, isCollapsed: boolean) => {
    set(collapsedAtom, isCollapsed);
    if (!isNarrow()) localStorage.setItem(storageKey, JSON.stringify(isCollapsed));
  },
);
