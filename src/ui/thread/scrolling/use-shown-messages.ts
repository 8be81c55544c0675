import { type RefObject, startTransition, useEffect, useEffectEvent, useState } from 'react';

/** How many messages a chat opens with: more than fit on any screen. */
const firstCount = 16;
/** How many earlier ones come at a time. More would hold up the scrolling. */
const step = 8;
/** How far above the view they are there already. */
const margin = '1500px 0px 0px';

/**
 * Draws a chat from its end: earlier messages come as the user gets near them, so that a long chat opens
 * as fast as a short one. Gives the place of the first message that is drawn, and takes the element
 * above it.
 */
export function useShownMessages(
  count: number,
  scrollerRef: RefObject<HTMLElement | null>,
  startRef: RefObject<HTMLElement | null>,
): { firstShown: number; showFrom: (place: number) => void } {
  const [first, setFirst] = useState<number>();
  // What is shown once stays: the chat grows at its end.
  const firstShown = Math.min(first ?? count, Math.max(0, count - firstCount));
  if (count > 0 && first !== firstShown) setFirst(firstShown);
  // Somebody may have asked for all of them while a few earlier ones were on their way.
  const showFrom = (place: number) =>
    startTransition(() => setFirst((latest = firstShown) => Math.min(latest, place)));
  const showEarlier = useEffectEvent(() => showFrom(Math.max(0, firstShown - step)));

  useEffect(() => {
    const start = startRef.current;
    const scroller = scrollerRef.current;
    if (!start || !scroller || firstShown === 0) return;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.at(-1)?.isIntersecting) showEarlier();
      },
      { root: scroller, rootMargin: margin },
    );
    observer.observe(start);
    return () => observer.disconnect();
  }, [firstShown, scrollerRef, startRef]);

  return { firstShown, showFrom };
}
