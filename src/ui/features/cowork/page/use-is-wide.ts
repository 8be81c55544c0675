/*
 * Compares an element's clientWidth with a limit, once before the browser paints and again
 * whenever a ResizeObserver reports a change. The answer is false until an element has been
 * measured.
 */
import { type RefObject, useLayoutEffect, useState } from 'react';

/** Whether the element is at least so many pixels wide. */
export function useIsWide(elementRef: RefObject<HTMLElement | null>, width: number): boolean {
  const [isWide, setIsWide] = useState(false);
  useLayoutEffect(() => {
    const element = elementRef.current;
    if (!element) return;
    const look = () => setIsWide(element.clientWidth >= width);
    look();
    const observer = new ResizeObserver(look);
    observer.observe(element);
    return () => observer.disconnect();
  }, [elementRef, width]);
  return isWide;
}
