import { atom, useAtom } from 'jotai';
import { useEffect } from 'react';
import type { IncomingFiles } from './dropped-files.ts';

/** Files that a page has got, for the dialog that takes them. */
export const waitingFilesAtom = atom<{ files: IncomingFiles } | undefined>(undefined);

/** Hands them over as soon as there are some. */
export function useWaitingFiles(take: (files: IncomingFiles) => void): void {
  const [waiting, setWaiting] = useAtom(waitingFilesAtom);
  useEffect(() => {
    if (!waiting) return;
    setWaiting(undefined);
    take(waiting.files);
  }, [waiting, setWaiting, take]);
}
