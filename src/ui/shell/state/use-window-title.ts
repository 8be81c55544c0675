import { useEffect } from 'react';

/** Names the window after what it shows, as long as it does. */
export function useWindowTitle(title: string | undefined): void {
  useEffect(() => {
    if (!title) return;
    const before = document.title;
    document.title = title;
    return () => {
      document.title = before;
    };
  }, [title]);
}
