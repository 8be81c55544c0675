import { useEffect, useRef } from 'react';

/**
 * Going back in the window's history leads up in the archive while there is something above. No entries are made
 * for its folders: they would stay in the history when the file has long been closed.
 */
export function useBackGoesUp(goUp: () => void): void {
  const latest = useRef(goUp);
  useEffect(() => {
    latest.current = goUp;
  });
  useEffect(() => {
    const follow = (event: NavigateEvent) => {
      const here = navigation.currentEntry?.index ?? 0;
      const isBack = event.navigationType === 'traverse' && event.destination.index < here;
      // The browser lets nobody hold back who presses again and again.
      if (!isBack || !event.cancelable) return;
      event.preventDefault();
      latest.current();
    };
    navigation.addEventListener('navigate', follow);
    return () => navigation.removeEventListener('navigate', follow);
  }, []);
}
