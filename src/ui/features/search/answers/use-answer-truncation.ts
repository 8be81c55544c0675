import { useEffect, useState } from 'react';

/** Whether a text is taller than the card shows. */
export function useAnswerTruncation(height: number, limit: number) {
  const [isExpanded, setIsExpanded] = useState(false);
  return { isTruncated: height > limit && !isExpanded, isExpanded, setIsExpanded };
}

/** Pixels. 0 until the element has been measured. */
export function useHeight(element: HTMLElement | null): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    if (!element) return;
    let frame = 0;
    const observer = new ResizeObserver(([entry]) => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => setHeight(entry?.contentRect.height ?? 0));
    });
    observer.observe(element);
    return () => {
      observer.disconnect();
      cancelAnimationFrame(frame);
    };
  }, [element]);
  return height;
}
