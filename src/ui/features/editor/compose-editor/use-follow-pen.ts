import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

/** Pixels from the end within which the user is taken to read along. */
const nearEnd = 120;

/** Keeps the end of a growing text in sight, until the user scrolls away from it. */
export function useFollowPen(
  scroller: RefObject<HTMLElement | null>,
  isStreaming: boolean,
  text: string,
): void {
  const isFollowing = useRef(true);
  useEffect(() => {
    const element = scroller.current;
    if (!isStreaming || !element) return;
    const look = () => {
      const { scrollHeight, scrollTop, clientHeight } = element;
      isFollowing.current = scrollHeight - scrollTop - clientHeight < nearEnd;
    };
    look();
    element.addEventListener('scroll', look, { passive: true });
    return () => element.removeEventListener('scroll', look);
  }, [scroller, isStreaming]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text has grown
  useLayoutEffect(() => {
    const element = scroller.current;
    if (isStreaming && isFollowing.current && element) element.scrollTop = element.scrollHeight;
  }, [scroller, isStreaming, text]);
}
