import { useCallback, useEffect, useRef, useState } from 'react';
import { prepareOverlays } from '../overlay/late-overlays.ts';

export interface TooltipTimingOptions {
  /** Milliseconds; above 0 it stands for every opening. */
  openDelay: number;
  openHoverDelay: number;
  closeHoverDelay: number;
  isDisabled: boolean;
}

/** When a tooltip opens and closes. Every step cancels whatever an earlier one has planned. */
export function useTooltipTiming({
  openDelay,
  openHoverDelay,
  closeHoverDelay,
  isDisabled,
}: TooltipTimingOptions) {
  const [isOpen, setIsOpen] = useState(false);
  const [isByPointer, setIsByPointer] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const cancel = useCallback(() => clearTimeout(timer.current), []);

  function openAfter(delay: number) {
    cancel();
    void prepareOverlays();
    if (delay === 0) setIsOpen(true);
    else timer.current = setTimeout(() => setIsOpen(true), delay);
  }

  function closeAfter(delay: number) {
    cancel();
    timer.current = setTimeout(() => setIsOpen(false), delay);
  }

  useEffect(() => cancel, [cancel]);

  useEffect(() => {
    if (!isDisabled) return;
    cancel();
    setIsOpen(false);
  }, [isDisabled, cancel]);

  const isShown = isOpen && !isDisabled;
  useEffect(() => {
    if (!isShown) return;
    // The key goes on to the menu or dialog below: a tooltip comes and goes by itself, so nobody
    // presses it for that alone.
    function closeByKey(event: KeyboardEvent) {
      if (event.key !== 'Escape') return;
      cancel();
      setIsOpen(false);
    }
    document.addEventListener('keydown', closeByKey, true);
    return () => document.removeEventListener('keydown', closeByKey, true);
  }, [isShown, cancel]);

  return {
    isOpen: isShown,
    /** The pointer has been on the trigger, so it may go on to the bubble. */
    isByPointer,
    /** The pointer is on the bubble: what is open stays so. */
    keep: cancel,
    openByHover() {
      setIsByPointer(true);
      openAfter(openDelay > 0 ? openDelay : openHoverDelay);
    },
    openByFocus() {
      setIsByPointer(false);
      openAfter(openDelay);
    },
    closeByHover: () => closeAfter(closeHoverDelay),
    close: () => closeAfter(0),
  };
}
