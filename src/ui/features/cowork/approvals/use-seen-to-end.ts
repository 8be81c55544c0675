import { type RefObject, useLayoutEffect, useState } from 'react';

/** Pixels that may be missing: zoomed pages scroll to parts of them, and the last line has some below it. */
const tolerance = 8;

/**
 * Whether the user has had the end of an element before their eyes, by scrolling or because all of it fits.
 *
 * @param content what stands in the element. Other contents have to be seen anew.
 */
export function useSeenToEnd(ref: RefObject<HTMLElement | null>, content: string): boolean {
  const [seen, setSeen] = useState<string>();
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return undefined;
    const look = () => {
      const { scrollHeight, scrollTop, clientHeight } = element;
      // Beside an open file, narrow windows hide the chat: then nobody sees anything.
      if (clientHeight > 0 && scrollHeight - scrollTop - clientHeight <= tolerance) {
        setSeen(content);
      }
    };
    look();
    const observer = new ResizeObserver(look);
    observer.observe(element);
    element.addEventListener('scroll', look, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', look);
    };
  }, [ref, content]);
  return seen === content;
}
