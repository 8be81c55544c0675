import { type RefObject, useLayoutEffect, useState } from 'react';

/**
 * The element in which a list scrolls, and how many pixels of it come before the list. Both are
 * known before anything is painted.
 */
export function useScroller(
  listRef: RefObject<HTMLElement | null>,
  scrollsWithPage: boolean,
): { scroller: HTMLElement | null; margin: number } {
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [margin, setMargin] = useState(0);

  useLayoutEffect(() => {
    const list = listRef.current;
    if (!list) return;
    const found = scrollsWithPage ? scrollerAround(list) : list;
    setScroller(found);
    if (found === list) return;
    const measure = () => {
      const distance = list.getBoundingClientRect().top - found.getBoundingClientRect().top;
      setMargin(Math.round(distance + found.scrollTop));
    };
    measure();
    // What stands above the list moves it when its height changes.
    const sizes = new ResizeObserver(measure);
    for (let element = list.parentElement; element; element = element.parentElement) {
      sizes.observe(element);
      for (const neighbour of element.children) if (neighbour !== list) sizes.observe(neighbour);
      if (element === found) break;
    }
    return () => sizes.disconnect();
  }, [listRef, scrollsWithPage]);

  return { scroller, margin };
}

function scrollerAround(list: HTMLElement): HTMLElement {
  for (let element = list.parentElement; element; element = element.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(element).overflowY)) return element;
  }
  throw new Error('A list that scrolls with its page needs an element around it that scrolls');
}
