import { useEffect, useState } from 'react';
import { useVisitKey } from '#ui/page/use-visit-key.ts';
import type { SortOption } from '../filters/search-filter-bar.tsx';

/** By entry of the history. */
const chosen = new Map<string, SortOption>();

/** The order of the results. It stays while the user searches on, and is there again on the way back. */
export function useSortOption() {
  const key = useVisitKey();
  const [sortOption, setSortOption] = useState(() => chosen.get(key) ?? 'most_relevant');
  useEffect(() => void chosen.set(key, sortOption), [key, sortOption]);
  return [sortOption, setSortOption] as const;
}
