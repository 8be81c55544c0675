import { type RefObject, useEffect, useRef } from 'react';
import { announce } from '#ui/design/announce/announce.ts';

/**
 * Has screen readers say a text that grows once it is whole. In a log it stands in an element with
 * `aria-live="off"`, or they would begin anew with each word.
 *
 * @param awaited whether the user waits for the text, which is then said also when it is whole at once.
 */
export function useSpokenWhenWhole(
  textRef: RefObject<HTMLElement | null>,
  isGrowing: boolean,
  awaited?: { readonly current: boolean },
): void {
  const hasGrown = useRef<boolean>(undefined);
  useEffect(() => {
    const isNews = hasGrown.current ?? awaited?.current;
    // biome-ignore lint/performance/useDomNodeTextContent: lines would run into each other
    if (isNews && !isGrowing) announce(textRef.current?.innerText ?? '');
    hasGrown.current = isGrowing;
  }, [textRef, isGrowing, awaited]);
}
