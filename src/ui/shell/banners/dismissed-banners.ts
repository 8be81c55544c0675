import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const storageKey = 'dismissedGlobalBanners';

/** Ids of the banners that the user of this machine has put away for good. */
export function getDismissedBanners(): string[] {
  const stored = readLocalStorageJson(storageKey);
  return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [];
}

export function dismissBanner(id: string): void {
  const ids = new Set([...getDismissedBanners(), id]);
  localStorage.setItem(storageKey, JSON.stringify([...ids]));
}
