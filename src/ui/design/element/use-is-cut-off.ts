import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';

/**
 * Whether the text of the element is too long for it, on its one line or on its last. `onReport` is
 * told at each change of its size or text.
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
    const look = () => {
      const next =
        element.offsetWidth < element.scrollWidth || element.offsetHeight < element.scrollHeight;
      setIsCutOff(next);
      latestReport.current?.(next);
    };
    const sizes = new ResizeObserver(look);
    sizes.observe(element);
    // Another text may need more room than there is and leave the size as it was.
    const texts = new MutationObserver(look);
    texts.observe(element, { characterData: true, childList: true, subtree: true });
    return () => {
      sizes.disconnect();
      texts.disconnect();
    };
  }, [elementRef]);

  return isCutOff;
}
