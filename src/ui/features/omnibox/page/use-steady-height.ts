import { type RefObject, useLayoutEffect, useRef } from 'react';

/** Keeps an element from shrinking and growing again with each key while what it shows is still to come. */
export function useSteadyHeight(ref: RefObject<HTMLElement | null>, isComplete: boolean): void {
  const lastHeight = useRef(0);
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) {
      lastHeight.current = 0;
      return;
    }
    element.style.minHeight = isComplete ? '' : `${lastHeight.current}px`;
    if (isComplete) lastHeight.current = element.offsetHeight;
  });
}
