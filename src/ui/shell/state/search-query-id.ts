import { useAtom } from 'jotai';
import { useCallback } from 'react';
import { isText, storedAtom } from '#ui/page/settings/stored-atom.ts';

const searchQueryIdAtom = storedAtom('searchQueryId', '', isText);

/** By it analytics tells what belongs to one query. Empty while there is none. */
export function useSearchQueryId() {
  const [searchQueryUuid, setId] = useAtom(searchQueryIdAtom);
  const createSearchQueryId = useCallback(() => {
    const id = crypto.randomUUID();
    setId(id);
    return id;
  }, [setId]);
  const clearSearchQueryId = useCallback(() => setId(''), [setId]);
  return { searchQueryUuid, createSearchQueryId, clearSearchQueryId };
}
