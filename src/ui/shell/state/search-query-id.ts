import { atom, useAtom } from 'jotai';
import { useCallback } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';

const log = tagged('search-query-id');
const storageKey = 'searchQueryId';

const stored = readLocalStorageJson(storageKey);
const idAtom = atom(typeof stored === 'string' ? stored : '');

const searchQueryId = atom(
  (get) => get(idAtom),
  (_get, set, id: string) => {
    set(idAtom, id);
    try {
      localStorage.setItem(storageKey, JSON.stringify(id));
    } catch (error) {
      log.warnLocal('The search query id is lost with this page', error);
    }
  },
);

/** By it analytics tells what belongs to one query. Empty while there is none. */
export function useSearchQueryId() {
  const [searchQueryUuid, setId] = useAtom(searchQueryId);
  const createSearchQueryId = useCallback(() => {
    const id = crypto.randomUUID();
    setId(id);
    return id;
  }, [setId]);
  const clearSearchQueryId = useCallback(() => setId(''), [setId]);
  return { searchQueryUuid, createSearchQueryId, clearSearchQueryId };
}
