/*
 * Watches one element with a ResizeObserver and renders the component again with each rounded size
 * it reports, until the component goes.
 */
import { useEffect, useState } from 'react';

/** Whole pixels; 0 until it's known. */
export function useElementSize(ref: { current: HTMLElement | null }) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  useEffect(() => {
    if (!ref.current) return;
    const observer = new ResizeObserver(([entry]) => {
      if (!entry) return;
      const { width, height } = entry.contentRect;
      setSize({ width: Math.round(width), height: Math.round(height) });
    });
    observer.observe(ref.current);
    return () => observer.disconnect();
  }, [ref]);
  return size;
}
