import { useEffect } from 'react';

/** Escape is for this alone, before anything else closes by the same key and wherever the focus is. */
export function useEscapeFirst(onEscape: () => void, isOn = true): void {
  useEffect(() => {
    if (!isOn) return;
    const handle = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.isComposing) return;
      event.stopPropagation();
      onEscape();
    };
    document.addEventListener('keydown', handle, { capture: true });
    return () => document.removeEventListener('keydown', handle, { capture: true });
  }, [onEscape, isOn]);
}
