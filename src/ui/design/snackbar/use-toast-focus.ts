import { type RefObject, useCallback, useEffect, useRef } from 'react';
import { isTextField } from '../element/is-text-field.ts';

export interface ToastFocusOptions {
  containerRef: RefObject<HTMLElement | null>;
  isOpen: boolean;
  hasButtons: boolean;
  hasCloseButton: boolean;
}

/** Milliseconds until a notice without a question takes the focus. */
const closeButtonDelay = 100;

/**
 * Gives the keyboard to the first button of a toast, once in its life, and back when the toast
 * closes. Whoever is writing keeps it: what they type next would press the button.
 */
export function useToastFocus({
  containerRef,
  isOpen,
  hasButtons,
  hasCloseButton,
}: ToastFocusOptions): void {
  const hasMoved = useRef(false);
  const before = useRef<Element | null>(null);

  useEffect(() => {
    if (!isOpen || hasMoved.current || !(hasButtons || hasCloseButton)) return;
    const timer = setTimeout(
      () => {
        hasMoved.current = true;
        const focused = document.activeElement;
        if (focused && isTextField(focused)) return;
        before.current = focused;
        containerRef.current?.querySelector('button')?.focus({ preventScroll: true });
      },
      hasButtons ? 0 : closeButtonDelay,
    );
    return () => clearTimeout(timer);
  }, [isOpen, hasButtons, hasCloseButton, containerRef]);

  const giveBack = useCallback(() => {
    if (before.current instanceof HTMLElement) before.current.focus({ preventScroll: true });
    before.current = null;
  }, []);

  useEffect(() => {
    if (!isOpen && containerRef.current?.contains(document.activeElement)) giveBack();
  }, [isOpen, containerRef, giveBack]);

  // A notice that is taken away at once leaves the focus nowhere.
  useEffect(
    () => () => {
      if (document.activeElement === document.body) giveBack();
    },
    [giveBack],
  );
}
