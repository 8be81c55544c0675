import { useLocation } from 'react-router';

/** Tells the entries of the history apart: what the user left on a page is there again on the way back. */
export function useVisitKey(): string {
  const { key, pathname, search } = useLocation();
  // Addresses that come from outside share one key.
  return `${key} ${pathname}${search}`;
}
