import { atom, useSetAtom } from 'jotai';
import { useEffect } from 'react';

/** The user works with the mouse: what it points at counts, not where the keyboard was last. */
export const isMouseActiveAtom = atom(false);

/** Keeps `isMouseActiveAtom` current while the component is there. */
export function useTrackMouseActivity(): void {
  const setIsMouseActive = useSetAtom(isMouseActiveAtom);
  useEffect(() => {
    /** Undefined until it is known where the pointer lies. */
    let place: string | undefined;
    const onMove = ({ screenX, screenY }: MouseEvent) => {
      // Also comes when something moves below a pointer that lies still, such as a list that opens.
      const newPlace = `${screenX} ${screenY}`;
      if (place !== undefined && newPlace !== place) setIsMouseActive(true);
      place = newPlace;
    };
    const onFocus = () => {
      place = undefined;
      setIsMouseActive(false);
    };
    const onKey = ({ key }: KeyboardEvent) => {
      // Held while clicking.
      if (!modifiers.has(key)) setIsMouseActive(false);
    };
    document.addEventListener('mousemove', onMove);
    document.addEventListener('keydown', onKey);
    window.addEventListener('focus', onFocus);
    return () => {
      document.removeEventListener('mousemove', onMove);
      document.removeEventListener('keydown', onKey);
      window.removeEventListener('focus', onFocus);
    };
  }, [setIsMouseActive]);
}

const modifiers: ReadonlySet<string> = new Set(['Shift', 'Control', 'Alt', 'Meta']);
