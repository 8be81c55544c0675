/*
 * Observes an element against the scroller and reports whether they intersect, with true as the
 * answer until the first report.
 */
import { type RefObject, useEffect, useState } from 'react';

/** Whether an element of a page that scrolls can be seen. */
export function useIsInView(
  ref: RefObject<HTMLElement | null>,
  scroller: HTMLElement | null,
): boolean {
  const [isInView, setIsInView] = useState(true);
  useEffect(() => {
    if (!ref.current || !scroller) return;
    // Several changes may arrive together; the last entry is the most recent.
    const observer = new IntersectionObserver(
      (entries) => setIsInView(entries.at(-1)?.isIntersecting ?? true),
      { root: scroller },
    );
    observer.observe(ref.current);
    return () => observer.disconnect();
  }, [ref, scroller]);
  return isInView;
}
