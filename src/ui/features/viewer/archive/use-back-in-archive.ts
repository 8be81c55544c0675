import { useEffect } from 'react';
import { useArchiveNavigate } from '../state/archive-entry.ts';
import { useCurrentFile } from '../state/current-file.ts';

/**
 * Going back in the window's history leads up in the archive while there is something above. No entries are made
 * for its folders: they would stay in the history when the file has long been closed.
 */
export function useBackInArchive(): void {
  const { path } = useCurrentFile().archivePlace;
  const navigate = useArchiveNavigate();
  useEffect(() => {
    if (!path) return;
    const follow = (event: NavigateEvent) => {
      const here = navigation.currentEntry?.index ?? 0;
      const isBack = event.navigationType === 'traverse' && event.destination.index < here;
      // The browser lets nobody hold back who presses again and again.
      if (!isBack || !event.cancelable) return;
      event.preventDefault();
      navigate(path.split('/').slice(1, -1), true);
    };
    navigation.addEventListener('navigate', follow);
    return () => navigation.removeEventListener('navigate', follow);
  }, [path, navigate]);
}
