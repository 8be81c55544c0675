import { useEffect, useState } from 'react';

/** The element's font as a drawing surface wants it; empty until the page's fonts have arrived. */
export function useElementFont(element: HTMLElement | null, isNeeded: boolean): string {
  const [font, setFont] = useState('');
  const isKnown = font !== '';
  useEffect(() => {
    if (!element || !isNeeded || isKnown) return;
    let isGone = false;
    document.fonts.ready.then(() => {
      if (isGone) return;
      const { fontWeight, fontStyle, fontSize, fontFamily } = getComputedStyle(element);
      setFont([fontWeight, fontStyle, fontSize, fontFamily].join(' '));
    });
    return () => {
      isGone = true;
    };
  }, [element, isNeeded, isKnown]);
  return font;
}
