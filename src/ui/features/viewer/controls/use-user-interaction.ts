import { useEffect, useState } from 'react';

/** Milliseconds without the mouse until controls that float over a preview fade. */
export const controlsFadeAfterMs = 5000;

/**
 * Whether the user is about to use a control: the mouse moves, or the keyboard is in it. Until the mouse has
 * moved for the first time, that's so.
 */
export function useUserInteractionTimeout(timeoutMs: number) {
  const [isUserInteractingWithElement, setIsInteracting] = useState(true);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const restart = () => {
      setIsInteracting(true);
      clearTimeout(timer);
      timer = setTimeout(() => setIsInteracting(false), timeoutMs);
    };
    window.addEventListener('mousemove', restart);
    return () => {
      window.removeEventListener('mousemove', restart);
      clearTimeout(timer);
    };
  }, [timeoutMs]);
  return {
    isUserInteractingWithElement,
    handleFocus: () => setIsInteracting(true),
    handleBlur: () => setIsInteracting(false),
  };
}
