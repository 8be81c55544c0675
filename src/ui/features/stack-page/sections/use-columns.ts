/*
 * Counts how many grid cards fit beside each other in an element, and counts again when its size
 * changes.
 */
import { type RefObject, useLayoutEffect, useState } from 'react';
import { cardGap } from '../items/stack-item-grid-card.css.ts';

/** Pixels. */
const narrowestCard = 180;

/** How many cards stand beside each other in an element. */
export function useColumns(ref: RefObject<HTMLElement | null>): number {
  const [columns, setColumns] = useState(4);
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const measure = () => {
      // A row of n cards has n - 1 gaps, so one gap is added to the width first. If the gap were
      // 20, 780 pixels would give 800 / 200 = 4.
      const fitting = Math.floor((element.clientWidth + cardGap) / (narrowestCard + cardGap));
      setColumns(Math.max(2, fitting));
    };
    measure();
    const sizes = new ResizeObserver(measure);
    sizes.observe(element);
    return () => sizes.disconnect();
  }, [ref]);
  return columns;
}
