import { useContext, useSyncExternalStore } from 'react';
import { MotionContext } from '../motion/motion-context.ts';

const query = '(prefers-reduced-motion: reduce)';

/** On the root of an interface whose user wants less motion. The style sheet reads it as well. */
export const reducedMotionAttribute = 'data-tvm-reduced-motion';

/**
 * Whether to leave motion out: what the user set in the application, else what the system says.
 */
export function usePrefersReducedMotion(): { hasReducedMotion: boolean } {
  const chosen = useContext(MotionContext).hasReducedMotion;
  const preferred = useSystemReducedMotion();
  // Notices stand in a tree of their own, outside the context.
  const isReduced = preferred || document.documentElement.hasAttribute(reducedMotionAttribute);
  return { hasReducedMotion: chosen ?? isReduced };
}

export function useSystemReducedMotion(): boolean {
  return useSyncExternalStore(subscribe, matchesNow, () => false);
}

const listeners = new Set<() => void>();
let list: MediaQueryList | undefined;

/** One listener of the query for all components. */
function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  if (!list) {
    list = window.matchMedia(query);
    list.addEventListener('change', notify);
  }
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    list?.removeEventListener('change', notify);
    list = undefined;
  };
}

function notify() {
  for (const listener of listeners) listener();
}

function matchesNow(): boolean {
  return (list ?? window.matchMedia(query)).matches;
}
