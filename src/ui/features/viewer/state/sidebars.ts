import { atom } from 'jotai';
import { useEffect } from 'react';
import { useFileViewerContext } from './file-viewer-context.ts';
import { useViewerStore } from './viewer-store.ts';

/** What the sidebars of a host show, by its own names. Empty while they are closed. */
export const leftSidebarAtom = atom('');
export const rightSidebarAtom = atom('');

/** Hosts set it while the right sidebar is the user's own choice, which is kept for the next file. */
export const isRightSidebarKeptAtom = atom(false);

/** The name under which hosts show what is said in a recording. */
export const transcriptPane = 'transcript';

/** An address with "transcript" in it leads to the transcript of its recording. */
export function useOpenTranscriptFromUrl(): void {
  const { urlClient } = useFileViewerContext().optionalIOClients;
  const store = useViewerStore();
  useEffect(() => {
    if (urlClient?.getQueryStringParameter('transcript'))
      store.set(rightSidebarAtom, transcriptPane);
  }, [urlClient, store]);
}
