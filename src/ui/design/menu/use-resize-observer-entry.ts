import { useCallback, useEffect, useRef, useState } from 'react';

/** The latest size report of the element that `nodeRef` is attached to; one a frame at most. */
export function useResizeObserverEntry() {
  const [observerEntry, setObserverEntry] = useState<ResizeObserverEntry>();
  const stop = useRef(() => {});

  const nodeRef = useCallback((element: Element | null) => {
    stop.current();
    if (!element) return;
    let frame = 0;
    const observer = new ResizeObserver((entries) => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => {
        if (entries[0]) setObserverEntry(entries[0]);
      });
    });
    observer.observe(element);
    stop.current = () => {
      cancelAnimationFrame(frame);
      observer.disconnect();
    };
  }, []);

  useEffect(() => () => stop.current(), []);

  return { nodeRef, observerEntry };
}
