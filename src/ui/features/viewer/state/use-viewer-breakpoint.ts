/*
 * Sorts the width of the page's body into three sizes, and draws the component again when an
 * observed change leads to another size.
 */
import { useEffect, useState } from 'react';

export type ViewerBreakpoint = 'small' | 'medium' | 'large';

/** How wide the page is. */
export function useViewerBreakpoint(): ViewerBreakpoint {
  const [breakpoint, setBreakpoint] = useState(read);
  useEffect(() => {
    const observer = new ResizeObserver(() => setBreakpoint(read()));
    observer.observe(document.body);
    return () => observer.disconnect();
  }, []);
  return breakpoint;
}

/** There is room for signs, but not for words. */
export function isCompactBreakpoint(breakpoint: ViewerBreakpoint): boolean {
  return breakpoint !== 'large';
}

function read(): ViewerBreakpoint {
  const width = document.body.clientWidth;
  // A width of 0 counts as large; 1024 is still medium, and 768 small.
  if (!width || width > 1024) return 'large';
  return width > 768 ? 'medium' : 'small';
}
