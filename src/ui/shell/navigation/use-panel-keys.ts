import { type KeyboardEvent, type RefObject, useLayoutEffect } from 'react';
import { useEndOnEscape } from '../state/use-end-on-escape.ts';

/**
 * Escape closes a panel beside the page, also from a field in it. Whoever was in the panel is then back where
 * they opened it.
 *
 * @returns what the panel does with keys.
 */
export function usePanelKeys(
  panelRef: RefObject<HTMLElement | null>,
  isOpen: boolean,
  close: () => void,
) {
  useEndOnEscape(close, isOpen);
  // Before a field of the panel takes the focus, and before it goes with the panel.
  useLayoutEffect(() => {
    const panel = panelRef.current;
    const opener = document.activeElement;
    if (!isOpen || !panel) return;
    return () => {
      const isInside = panel.contains(document.activeElement);
      if (isInside && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
    };
  }, [panelRef, isOpen]);
  return (event: KeyboardEvent<HTMLElement>) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return;
    // Dialogs that were opened from here close by themselves.
    if (!(event.target instanceof Node && event.currentTarget.contains(event.target))) return;
    event.preventDefault();
    close();
  };
}
