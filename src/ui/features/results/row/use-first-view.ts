/*
 * Watches an element and reports its first appearance, then stops observing. The callback sits in
 * a ref, so a new function on each render doesn't restart the observer.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

/** Calls once, when half of the element is in view for the first time. */
export function useFirstView(
  ref: RefObject<HTMLElement | null>,
  onFirstView: (() => void) | undefined,
): void {
  const latest = useRef(onFirstView);
  useLayoutEffect(() => {
    latest.current = onFirstView;
  });
  // Only gaining or losing a callback restarts the effect.
  const isWanted = onFirstView !== undefined;
  useEffect(() => {
    const element = ref.current;
    if (!element || !isWanted) return;
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        // Disconnects before calling, so later scrolling reports nothing.
        observer.disconnect();
        latest.current?.();
      },
      { threshold: 0.5 },
    );
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref, isWanted]);
}
