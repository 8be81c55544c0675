/*
 * Publishes how far an element's sides are from those of the window, as two CSS variables on the
 * root element. The observer also reports once when it begins, which sets the first values.
 */
import { type RefObject, useLayoutEffect } from 'react';

const edges = { left: '--tvm-notices-left', right: '--tvm-notices-right' };

/** Notices float over the middle of this element instead of that of the window. */
export function useNoticesOver(ref: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const { style } = document.documentElement;
    const observer = new ResizeObserver(() => {
      const { left, right } = element.getBoundingClientRect();
      style.setProperty(edges.left, `${Math.round(left)}px`);
      // Counted from the right: in a window of 1200 an element that ends at 900 gives 300px.
      style.setProperty(edges.right, `${Math.round(window.innerWidth - right)}px`);
    });
    observer.observe(element);
    return () => {
      observer.disconnect();
      for (const name of Object.values(edges)) style.removeProperty(name);
    };
  }, [ref]);
}
