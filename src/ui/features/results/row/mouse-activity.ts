import { atom, useSetAtom } from 'jotai';
import { useEffect } from 'react';

/** The user works with the mouse: what it points at counts, not where the keyboard was last. */
export const isMouseActiveAtom = atom(false);

/** Keeps `isMouseActiveAtom` current while the component is there. */
export function useTrackMouseActivity(): void {
  const setIsMouseActive = useSetAtom(isMouseActiveAtom);
  useEffect(() => {
    const onMove = () => setIsMouseActive(true);
    const onKey = ({ key }: KeyboardEvent) => {
      // Held while clicking.
      if (!modifiers.has(key)) setIsMouseActive(false);
    };
    document.addEventListener('mousemove', onMove);
    document.addEventListener('keydown', onKey);
    return () => {
      document.removeEventListener('mousemove', onMove);
      document.removeEventListener('keydown', onKey);
    };
  }, [setIsMouseActive]);
}

const modifiers: ReadonlySet<string> = new Set(['Shift', 'Control', 'Alt', 'Meta']);
