import { useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import type { SortOption } from '../filters/search-filter-bar.tsx';

/** By entry of the history. */
const chosen = new Map<string, SortOption>();

/** The order of the results. It stays while the user searches on, and is there again on the way back. */
export function useSortOption() {
  const location = useLocation();
  // Addresses that come from outside share one key.
  const key = `${location.key} ${location.search}`;
  const [sortOption, setSortOption] = useState(() => chosen.get(key) ?? 'most_relevant');
  useEffect(() => void chosen.set(key, sortOption), [key, sortOption]);
  return [sortOption, setSortOption] as const;
}
