import { type RefObject, useLayoutEffect } from 'react';

/** Pixels between an element and the lower edge of the window at which it counts as standing there. */
const nearEdge = 80;
const heightProperty = '--tvm-notices-above';
/** What the elements take of the window, from its lower edge. */
const heights = new Map<Element, number>();

/**
 * While this element stands at the lower edge of the window, as a field to write in does, notices float
 * above it: it must stay usable.
 */
export function useNoticesAbove(ref: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const measure = () => {
      const { top, bottom, height } = element.getBoundingClientRect();
      const isAtEdge = height > 0 && window.innerHeight - bottom < nearEdge;
      heights.set(element, isAtEdge ? window.innerHeight - top : 0);
      makeRoom();
    };
    const observer = new ResizeObserver(measure);
    // What stands beside it may move it.
    for (const one of [element, element.parentElement, element.nextElementSibling]) {
      if (one) observer.observe(one);
    }
    return () => {
      observer.disconnect();
      heights.delete(element);
      makeRoom();
    };
  }, [ref]);
}

function makeRoom(): void {
  const height = Math.max(0, ...heights.values());
  document.documentElement.style.setProperty(heightProperty, `${Math.round(height)}px`);
}
