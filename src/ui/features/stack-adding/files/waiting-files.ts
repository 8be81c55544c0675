import { atom, useAtom } from 'jotai';
import { useEffect } from 'react';
import type { DroppedFiles } from './dropped-files.ts';

/** Files that a page has got, for the dialog that takes them. */
export const waitingFilesAtom = atom<DroppedFiles | undefined>(undefined);

/** Hands them over as soon as there are some. */
export function useWaitingFiles(take: (files: DroppedFiles) => void): void {
  const [waiting, setWaiting] = useAtom(waitingFilesAtom);
  useEffect(() => {
    if (!waiting) return;
    setWaiting(undefined);
    take(waiting);
  }, [waiting, setWaiting, take]);
}
