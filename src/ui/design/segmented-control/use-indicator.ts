import { type RefObject, useLayoutEffect, useState } from 'react';

interface Indicator {
  /** Pixels from the start of the control. */
  offset: number;
  width: number;
  /** Whether it comes from another place. */
  isSliding: boolean;
}

/** Where the selected option stands, also after its text or the font has changed. */
export function useIndicator(
  rootRef: RefObject<HTMLElement | null>,
  selected: HTMLElement | undefined,
): Indicator | undefined {
  const [indicator, setIndicator] = useState<Indicator>();

  useLayoutEffect(() => {
    const root = rootRef.current;
    if (!root || !selected) {
      setIndicator(undefined);
      return;
    }
    const measure = () => {
      const { offsetLeft, offsetWidth: width } = selected;
      const isRightToLeft = getComputedStyle(root).direction === 'rtl';
      const offset = isRightToLeft ? root.offsetWidth - offsetLeft - width : offsetLeft;
      setIndicator((current) =>
        current?.offset === offset && current.width === width
          ? current
          : { offset, width, isSliding: current !== undefined },
      );
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(root);
    observer.observe(selected);
    return () => observer.disconnect();
  }, [rootRef, selected]);

  return indicator;
}
