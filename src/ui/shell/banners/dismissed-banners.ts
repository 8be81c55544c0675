import { atom } from 'jotai';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const storageKey = 'dismissedGlobalBanners';

function readDismissed(): readonly string[] {
  const stored = readLocalStorageJson(storageKey);
  return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [];
}

const dismissedAtom = atom(readDismissed());

/** Ids of the banners that the user of this machine has put away for good. */
export const dismissedBannersAtom = atom(
  (get) => get(dismissedAtom),
  (get, set, id: string) => {
    const next = [...new Set([...get(dismissedAtom), id])];
    set(dismissedAtom, next);
    localStorage.setItem(storageKey, JSON.stringify(next));
  },
);
