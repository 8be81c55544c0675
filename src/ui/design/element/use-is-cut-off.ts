import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';

/**
 * Whether the text of the element is too long for it, on its one line or on its last. `onReport` is
 * told at each change of the element's size.
 */
export function useIsCutOff(
  elementRef: RefObject<HTMLElement | null>,
  onReport?: (isCutOff: boolean) => void,
): boolean {
  const [isCutOff, setIsCutOff] = useState(false);
  const latestReport = useRef(onReport);
  useLayoutEffect(() => {
    latestReport.current = onReport;
  });

  useEffect(() => {
    const element = elementRef.current;
    if (!element) return;
    const observer = new ResizeObserver(() => {
      const next =
        element.offsetWidth < element.scrollWidth || element.offsetHeight < element.scrollHeight;
      setIsCutOff(next);
      latestReport.current?.(next);
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [elementRef]);

  return isCutOff;
}
