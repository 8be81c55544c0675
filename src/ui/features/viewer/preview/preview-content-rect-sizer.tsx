/*
 * Measures its own element and gives the size to its children, which are a function. The element
 * is drawn empty first, measured before the browser paints, and then watched for as long as it's
 * mounted.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import * as styles from './preview.css.ts';

interface Size {
  width: number;
  height: number;
}

/** The room for previews. It draws nothing before its size is known. */
export function PreviewContentRectSizer({ children }: { children: (size: Size) => ReactNode }) {
  const ref = useRef<HTMLDivElement>(null);
  const [size, setSize] = useState<Size>();
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    // An unchanged size keeps the old object, so React sees the same state and doesn't draw the
    // children again.
    const take = ({ width, height }: Size) =>
      setSize((last) =>
        last?.width === width && last.height === height ? last : { width, height },
      );
    take(element.getBoundingClientRect());
    const observer = new ResizeObserver(([entry]) => entry && take(entry.contentRect));
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return (
    <div ref={ref} id="fvsdk-container" className={styles.room}>
      {size && children(size)}
    </div>
  );
}
