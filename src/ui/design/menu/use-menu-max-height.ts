import { type CSSProperties, type RefObject, useEffect, useState } from 'react';

/** Pixels, where a list asks for a cap without saying which. */
const defaultCap = 200;

/** The part of the room below the list that it may fill. */
const shareOfRoom = 0.9;

/** The height cap of a pop-up list: the requested one, or what the window has room for. */
export function useMenuMaxHeight({
  hasMaxHeight,
  contentRef,
  style,
}: {
  /** True for 200 pixels, or a number of them. */
  hasMaxHeight?: boolean | number | undefined;
  contentRef: RefObject<HTMLElement | null>;
  style?: CSSProperties | undefined;
}): { styles: { maxHeight: number | 'none' } } {
  const requested = hasMaxHeight === true ? defaultCap : hasMaxHeight || undefined;
  const [measured, setMeasured] = useState<number>();
  // A list that is still moving has not reached its place.
  const delay = Number.parseInt(style?.transitionDuration ?? '', 10) || 0;

  useEffect(() => {
    const timer = setTimeout(() => {
      const element = contentRef.current;
      if (!element) return;
      const { top } = element.getBoundingClientRect();
      setMeasured(capFor(requested, top, window.innerHeight));
    }, delay);
    return () => clearTimeout(timer);
  }, [contentRef, requested, delay]);

  const cap = measured ?? requested;
  return { styles: { maxHeight: cap !== undefined && cap > 0 ? cap : 'none' } };
}

export function capFor(requested: number | undefined, top: number, windowHeight: number): number {
  if (requested !== undefined && requested + top > 0 && requested + top <= windowHeight) {
    return requested;
  }
  const room = Math.floor((windowHeight - top) * shareOfRoom);
  return room <= 0 && requested !== undefined ? requested : room;
}
