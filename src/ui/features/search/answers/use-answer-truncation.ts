import { useEffect, useState } from 'react';

/** Whether a text is taller than the card shows. */
export function useAnswerTruncation(limit: number) {
  const [element, contentRef] = useState<HTMLElement | null>(null);
  const [height, setHeight] = useState(0);
  const [isExpanded, setIsExpanded] = useState(false);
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
  const isTooTall = height > limit;
  return { contentRef, isTruncated: isTooTall && !isExpanded, isExpanded, setIsExpanded };
}
