import { useContext } from 'react';
import { useMediaQuery } from '../breakpoints/media-queries.ts';
import { MotionContext } from '../motion/motion-context.ts';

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
  return useMediaQuery('(prefers-reduced-motion: reduce)');
}
