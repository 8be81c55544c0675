import { useEffect } from 'react';
import { type AnchorRef, anchorElement } from '#ui/design/overlay/anchor.ts';

/** Keeps the wheel from moving what lies behind an element. */
export function useContainedWheelScroll(ref: AnchorRef, isEnabled: boolean): void {
  useEffect(() => {
    const element = anchorElement(ref);
    if (!(element instanceof HTMLElement) || !isEnabled) return;
    const contain = (event: WheelEvent) => {
      const { scrollTop, scrollHeight, clientHeight } = element;
      const isAtEnd =
        event.deltaY < 0 ? scrollTop <= 0 : scrollTop + clientHeight >= scrollHeight - 1;
      if (scrollHeight > clientHeight && !isAtEnd) return;
      event.preventDefault();
      event.stopPropagation();
    };
    // Browsers don't wait for what a listener says unless they are told to.
    element.addEventListener('wheel', contain, { passive: false });
    return () => element.removeEventListener('wheel', contain);
  }, [ref, isEnabled]);
}
