/*
 * Reports the index of the card at which the user comes to rest in a list. An IntersectionObserver
 * restarts a timer when cards come into view, and the event goes out once the timer runs down.
 */
import { type RefObject, useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { feedScrollEvent } from '#ui/features/stacks/entry.ts';

/** Milliseconds without another card: only where the user comes to rest counts. */
const restMs = 2000;

/** Tells how far down a list the user looks. */
export function useReportFeedScroll(
  listRef: RefObject<HTMLElement | null>,
  cardCount: number,
): void {
  const { reportQepEvent } = useAnalytics();
  useEffect(() => {
    // Read from the DOM once for each run of the effect, so `cardCount` has to be a dependency, or
    // cards added later would not be observed.
    const cards = [...(listRef.current?.children ?? [])].slice(0, cardCount);
    let timer: ReturnType<typeof setTimeout> | undefined;
    const observer = new IntersectionObserver((entries) => {
      // Cards that only leave the view don't restart the timer.
      const seen = entries.filter(({ isIntersecting }) => isIntersecting).at(-1);
      if (!seen) return;
      clearTimeout(timer);
      timer = setTimeout(() => {
        const event = feedScrollEvent({
          actionSurfaceComponent: 'stacks',
          actionSurface: 'stacks',
          featureLine: 'stacks',
          scrollDepth: cards.indexOf(seen.target),
        });
        reportQepEvent(event);
      }, restMs);
    });
    for (const card of cards) observer.observe(card);
    return () => {
      clearTimeout(timer);
      observer.disconnect();
    };
  }, [listRef, cardCount, reportQepEvent]);
}
