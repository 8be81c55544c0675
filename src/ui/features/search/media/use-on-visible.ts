import { type RefObject, useEffect, useRef } from 'react';

export interface OnVisibleOptions {
  /** The share of the element that has to be in view. */
  threshold?: number;
  /** What scrolls around it; the window when absent. */
  root?: Element | null;
  /** Makes the view larger or smaller, such as "240px" to be early. */
  rootMargin?: string;
  /** False calls each time that the element comes into view again. */
  once?: boolean;
}

/** Calls when an element comes into view. */
export function useOnVisible(
  ref: RefObject<Element | null>,
  callback: () => void,
  { threshold = 0.4, root = null, rootMargin = '0px', once = true }: OnVisibleOptions = {},
): void {
  const hasFired = useRef(false);
  useEffect(() => {
    const element = ref.current;
    if (!element || (once && hasFired.current)) return;
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        hasFired.current = true;
        if (once) observer.disconnect();
        callback();
      },
      // In a page that scrolls within the window only the latter counts.
      { threshold, root, rootMargin, scrollMargin: rootMargin },
    );
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref, callback, threshold, root, rootMargin, once]);
}
