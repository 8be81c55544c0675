import { useCallback, useSyncExternalStore } from 'react';
import { breakpoints } from '../tokens/responsive-value.ts';

export interface MediaQuerySubscription {
  query: string;
  /** Called at once and after every change. */
  listener: (isMatching: boolean) => void;
  /** The answer where no query can be matched. */
  defaultValue: boolean;
}

interface FollowedQuery {
  list: MediaQueryList;
  listeners: Set<(isMatching: boolean) => void>;
  dispatch: () => void;
}

const followedQueries = new Map<string, FollowedQuery>();

/** Follows a media query. All followers of one query share a single match list. */
export function subscribeMediaQuery({
  query,
  listener,
  defaultValue,
}: MediaQuerySubscription): () => void {
  if (typeof window.matchMedia !== 'function') {
    listener(defaultValue);
    return () => {};
  }
  const followed = followedQueries.get(query) ?? follow(query);
  if (!followed.listeners.has(listener)) {
    followed.listeners.add(listener);
    listener(followed.list.matches);
  }
  return () => {
    // A second call must not end what others have begun since.
    if (!followed.listeners.delete(listener) || followed.listeners.size > 0) return;
    followed.list.removeEventListener('change', followed.dispatch);
    followedQueries.delete(query);
  };
}

function follow(query: string): FollowedQuery {
  const list = window.matchMedia(query);
  const listeners = new Set<(isMatching: boolean) => void>();
  const dispatch = () => {
    for (const listener of listeners) listener(list.matches);
  };
  list.addEventListener('change', dispatch, { passive: true });
  const followed = { list, listeners, dispatch };
  followedQueries.set(query, followed);
  return followed;
}

export function useMediaQuery(query: string): boolean {
  const subscribe = useCallback(
    (listener: () => void) => subscribeMediaQuery({ query, listener, defaultValue: false }),
    [query],
  );
  return useSyncExternalStore(
    subscribe,
    () => (followedQueries.get(query)?.list ?? window.matchMedia(query)).matches,
    () => false,
  );
}

/** Whether the window is at most as wide as the small breakpoint. */
export function useIsSmallScreen(): boolean {
  return useMediaQuery(`(max-width: ${breakpoints.small}px)`);
}
