import { type RefObject, useEffect } from 'react';

/**
 * What was clicked to come here may be gone, and the keyboard with it: what is shown now takes it. From
 * outside of the viewer it takes nothing.
 *
 * @param changed looks again when it does, such as when a search bar closes
 */
export function useTakeLostFocus(ref: RefObject<HTMLElement | null>, changed?: unknown): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: what has closed may have had it
  useEffect(() => {
    if (isFocusLost()) ref.current?.focus({ preventScroll: true });
  }, [ref, changed]);
}

export function isFocusLost(): boolean {
  return !document.activeElement || document.activeElement === document.body;
}
