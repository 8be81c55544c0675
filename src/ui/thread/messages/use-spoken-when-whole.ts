import { type RefObject, useEffect, useRef } from 'react';
import { announce } from '#ui/design/announce/announce.ts';

/**
 * Has screen readers say a text that grows once it is whole. In a log it stands in an element with
 * `aria-live="off"`, or they would begin anew with each word.
 */
export function useSpokenWhenWhole(
  textRef: RefObject<HTMLElement | null>,
  isGrowing: boolean,
): void {
  const hasGrown = useRef(false);
  useEffect(() => {
    // biome-ignore lint/performance/useDomNodeTextContent: lines would run into each other
    if (hasGrown.current && !isGrowing) announce(textRef.current?.innerText ?? '');
    hasGrown.current = isGrowing;
  }, [textRef, isGrowing]);
}
