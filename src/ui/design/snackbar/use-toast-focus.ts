import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { isTextField } from '../element/is-text-field.ts';
import { leadToPage } from '../element/lead-to-page.ts';
import { tabbableElements } from '../element/tabbable-elements.ts';

export interface ToastFocusOptions {
  containerRef: RefObject<HTMLElement | null>;
  isOpen: boolean;
  hasButtons: boolean;
  hasCloseButton: boolean;
  takesFocus: boolean;
  /** Another number is another notice in the same place. */
  notice: number;
}

/** Milliseconds until a notice without a question takes the focus. */
const closeButtonDelay = 100;

/**
 * Gives the keyboard to the first button of a toast, once in its life, and back when the toast
 * closes: to where it was, or to the page where that is gone. Whoever is writing or has gone on since the toast
 * came keeps it: their next key would press the button.
 */
export function useToastFocus({
  containerRef,
  isOpen,
  hasButtons,
  hasCloseButton,
  takesFocus,
  notice,
}: ToastFocusOptions): void {
  const hasMoved = useRef(false);
  /** Where the user was before the toast had the focus. */
  const before = useRef<Element | null>(null);
  /** The button of the toast that had the focus last. */
  const lastButton = useRef<Element | null>(null);
  /** The user is here without having come. */
  const isTaken = useRef(false);

  const focusFirstButton = useCallback(() => {
    isTaken.current = true;
    containerRef.current?.querySelector('button')?.focus({ preventScroll: true });
  }, [containerRef]);

  const giveBack = useCallback(() => {
    if (!lastButton.current) return;
    const place = before.current;
    lastButton.current = null;
    before.current = null;
    if (place instanceof HTMLElement) place.focus({ preventScroll: true });
    // The page may have changed meanwhile.
    if (!place || document.activeElement !== place) leadToPage();
  }, []);

  useEffect(() => {
    const container = containerRef.current;
    if (!container) return;
    const isInside = (target: EventTarget | null) =>
      target instanceof Element && container.contains(target);
    const follow = ({ target, relatedTarget }: FocusEvent) => {
      lastButton.current = target instanceof Element ? target : null;
      const isFromOutside = relatedTarget instanceof Element && !isInside(relatedTarget);
      if (isFromOutside) before.current = relatedTarget;
    };
    const noteLeaving = ({ relatedTarget }: FocusEvent) => {
      isTaken.current &&= isInside(relatedTarget);
    };
    // The toast stands at the end of the document: the Tab key would go on at its top.
    const goBack = (event: KeyboardEvent) => {
      if (event.key !== 'Tab' || !isTaken.current) return;
      const stops = tabbableElements(container);
      if (event.target !== stops.at(event.shiftKey ? 0 : -1)) return;
      // Where that is gone, the key goes on into the page.
      if (before.current?.isConnected) event.preventDefault();
      giveBack();
    };
    container.addEventListener('focusin', follow);
    container.addEventListener('focusout', noteLeaving);
    container.addEventListener('keydown', goBack);
    return () => {
      container.removeEventListener('focusin', follow);
      container.removeEventListener('focusout', noteLeaving);
      container.removeEventListener('keydown', goBack);
    };
  }, [containerRef, giveBack]);

  useEffect(() => {
    if (!takesFocus || !isOpen || hasMoved.current || !(hasButtons || hasCloseButton)) return;
    const leaveAlone = () => {
      hasMoved.current = true;
      stop();
    };
    const timer = setTimeout(
      () => {
        leaveAlone();
        const focused = document.activeElement;
        if (!(focused && isTextField(focused))) focusFirstButton();
      },
      hasButtons ? 0 : closeButtonDelay,
    );
    const stop = () => {
      clearTimeout(timer);
      window.removeEventListener('keydown', leaveAlone, true);
      window.removeEventListener('pointerdown', leaveAlone, true);
    };
    window.addEventListener('keydown', leaveAlone, true);
    window.addEventListener('pointerdown', leaveAlone, true);
    return stop;
  }, [takesFocus, isOpen, hasButtons, hasCloseButton, focusFirstButton]);

  // The pressed button went with its notice: a new question has the keyboard, else the user's place.
  const shownNotice = useRef(notice);
  useLayoutEffect(() => {
    if (notice === shownNotice.current) return;
    shownNotice.current = notice;
    const isLost = lastButton.current?.isConnected === false;
    if (!isLost || document.activeElement !== document.body) return;
    if (hasButtons) focusFirstButton();
    else giveBack();
  }, [notice, hasButtons, focusFirstButton, giveBack]);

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
