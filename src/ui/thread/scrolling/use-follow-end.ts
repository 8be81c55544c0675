import { type RefObject, useCallback, useLayoutEffect, useRef, useState } from 'react';

/** Pixels from the end within which the user counts as being there. */
const reach = 24;
/** Pixels from which on a way back is offered. */
const farAway = 400;

/** Keeps the end in view while the content grows, unless the user has scrolled away from it. */
export function useFollowEnd(
  scrollerRef: RefObject<HTMLElement | null>,
  contentRef: RefObject<HTMLElement | null>,
): { isAway: boolean; scrollToEnd: () => void; followEnd: () => void } {
  const [isAway, setIsAway] = useState(false);
  const isAtEnd = useRef(true);
  const lastTop = useRef(0);
  const scrollToEnd = useCallback(() => {
    isAtEnd.current = true;
    const scroller = scrollerRef.current;
    if (!scroller) return;
    scroller.scrollTop = scroller.scrollHeight;
    lastTop.current = scroller.scrollTop;
  }, [scrollerRef]);
  /** For what has just been added: the page needn't be laid out for it before the frame is. */
  const followEnd = useCallback(() => {
    isAtEnd.current = true;
  }, []);

  useLayoutEffect(() => {
    const scroller = scrollerRef.current;
    const content = contentRef.current;
    if (!scroller || !content) return;
    const measure = () => {
      const { scrollTop, scrollHeight, clientHeight } = scroller;
      setIsAway(scrollHeight - scrollTop - clientHeight > farAway);
    };
    const follow = () => {
      const { scrollTop, scrollHeight, clientHeight } = scroller;
      const isNear = scrollHeight - scrollTop - clientHeight <= reach;
      // Only who scrolls up leaves: the content may have grown since.
      if (isNear) isAtEnd.current = true;
      else if (scrollTop < lastTop.current) isAtEnd.current = false;
      lastTop.current = scrollTop;
      measure();
    };
    const observer = new ResizeObserver(() => (isAtEnd.current ? scrollToEnd() : measure()));
    observer.observe(content);
    observer.observe(scroller);
    scroller.addEventListener('scroll', follow, { passive: true });
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', follow);
    };
  }, [scrollerRef, contentRef, scrollToEnd]);
  return { isAway, scrollToEnd, followEnd };
}
