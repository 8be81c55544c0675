import { type RefObject, useEffect } from 'react';

/**
 * What was clicked to come here may be gone, and the keyboard with it: what is shown now takes it. From
 * outside of the viewer it takes nothing.
 */
export function useTakeLostFocus(ref: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    if (isFocusLost()) ref.current?.focus({ preventScroll: true });
  }, [ref]);
}

export function isFocusLost(): boolean {
  return !document.activeElement || document.activeElement === document.body;
}
