/*
 * Asks the cowork agent whether a folder may have shared content and gives the answer as a status.
 * The effect stores each answer together with the path it was asked for. The status is then worked
 * out anew in each render from the current path and that answer.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { simulateFailure } from '../page/developer-switches.ts';
import { folderNameOf } from '../page/folder-name.ts';
import { noteFailure } from '../page/report.ts';

/** Whether others see at once what an agent changes in a folder. */
export type FolderSharingStatus =
  | { status: 'idle' | 'checking' | 'not-shared' | 'error' }
  | { status: 'shared'; folderName: string };

/** @param path undefined when there is nothing to find out. */
export function useFolderSharingStatus(path: string | undefined): FolderSharingStatus {
  const { t } = useTranslation();
  const [answer, setAnswer] = useState<{ path: string; isShared: boolean | undefined }>();
  useEffect(() => {
    if (path === undefined) return;
    // Each run of the effect has its own flag, so an answer that arrives after the path has
    // changed is dropped.
    let isStale = false;
    const answerWith = (isShared: boolean | undefined) => {
      if (!isStale) setAnswer({ path, isShared });
    };
    mayBeShared(path).then(answerWith, (error: unknown) => {
      noteFailure('Failed to check folder sharing status', error);
      answerWith(undefined);
    });
    return () => {
      isStale = true;
      setAnswer(undefined);
    };
  }, [path]);

  if (path === undefined) return { status: 'idle' };
  // Also covers the first render with a new path, when the answer for the old one may still be
  // held.
  if (answer?.path !== path) return { status: 'checking' };
  if (answer.isShared === undefined) return { status: 'error' };
  return answer.isShared
    ? { status: 'shared', folderName: folderNameOf(path, t) }
    : { status: 'not-shared' };
}

async function mayBeShared(path: string): Promise<boolean> {
  simulateFailure('sharingStatus');
  return (await getp('cowork-agent').folderGetSharingStatus(path)).mayHaveSharedContent;
}
