import { type RefObject, useEffect, useRef } from 'react';
import { tabbableElements } from '../element/tabbable-elements.ts';

export interface DrawerFocusOptions {
  drawerRef: RefObject<HTMLElement | null>;
  isOpen: boolean;
  /** Takes the focus when the drawer closes; what had it before by default. */
  returnFocusRef: RefObject<HTMLElement | null> | undefined;
}

/** Moves the focus into a drawer that opens, and back when it closes. */
export function useDrawerFocus({ drawerRef, isOpen, returnFocusRef }: DrawerFocusOptions): void {
  // A field of the content may take the focus before any effect runs.
  const focusedBefore = useRef<Element | null>(null);
  if (!isOpen) focusedBefore.current = null;
  else focusedBefore.current ??= document.activeElement;

  useEffect(() => {
    const drawer = drawerRef.current;
    if (!isOpen || !drawer) return;
    let isClosed = false;
    let returnTo: Element | null = null;
    // A menu that opened the drawer gives the focus back to its trigger first.
    queueMicrotask(() => {
      if (isClosed) return;
      const isInside = drawer.contains(document.activeElement);
      returnTo =
        returnFocusRef?.current ?? (isInside ? focusedBefore.current : document.activeElement);
      if (!isInside) (tabbableElements(drawer)[0] ?? drawer).focus({ preventScroll: true });
    });
    return () => {
      isClosed = true;
      const focused = document.activeElement;
      // Whoever closed the drawer may have sent the focus elsewhere already.
      const isLeft = focused !== null && focused !== document.body && !drawer.contains(focused);
      if (!isLeft && returnTo instanceof HTMLElement) returnTo.focus({ preventScroll: true });
    };
  }, [isOpen, drawerRef, returnFocusRef]);
}
