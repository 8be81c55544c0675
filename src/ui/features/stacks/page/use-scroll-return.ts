import { useEffect } from 'react';
import { useNavigationType } from 'react-router';
import { useVisitKey } from '#ui/page/use-visit-key.ts';

/** By entry of the history: how far down its page was, in pixels. */
const places = new Map<string, number>();

/**
 * Going back leads to where the user was on a page, although it is made anew.
 *
 * @param patienceMs in which the page has to become high enough.
 */
export function useScrollReturn(scroller: HTMLElement | null, patienceMs = 3000): void {
  const key = useVisitKey();
  const isReturn = useNavigationType() === 'POP';
  useEffect(() => {
    if (!scroller) return;
    const note = () => places.set(key, scroller.scrollTop);
    const place = isReturn ? places.get(key) : undefined;
    if (!place) {
      note();
      scroller.addEventListener('scroll', note, { passive: true });
      return () => scroller.removeEventListener('scroll', note);
    }
    // The page's contents come bit by bit, unless the user is faster.
    const giveUp = new AbortController();
    const end = () => {
      giveUp.abort();
      sizes.disconnect();
      scroller.addEventListener('scroll', note, { passive: true });
    };
    const sizes = new ResizeObserver(() => {
      scroller.scrollTop = place;
      if (scroller.scrollTop >= place - 1) end();
    });
    for (const child of scroller.children) sizes.observe(child);
    const { signal } = giveUp;
    for (const event of ['wheel', 'pointerdown', 'keydown']) {
      scroller.addEventListener(event, end, { signal, passive: true });
    }
    const timer = setTimeout(() => signal.aborted || end(), patienceMs);
    return () => {
      clearTimeout(timer);
      giveUp.abort();
      sizes.disconnect();
      scroller.removeEventListener('scroll', note);
    };
  }, [scroller, key, isReturn, patienceMs]);
}
