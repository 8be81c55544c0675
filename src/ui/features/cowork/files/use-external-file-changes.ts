import { useCallback, useEffect, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { findMoved, type OpenedFile } from './find-moved.ts';

const log = tagged('cowork-page');

/**
 * Whether somebody else has changed a file since the revision that the user looks at.
 *
 * @param revision undefined while there is none: nobody asks then.
 * @param onFind gets where the file is.
 */
export function useExternalFileChanges(
  opened: OpenedFile,
  revision: string | undefined,
  onFind: (place: OpenedFile) => void,
) {
  const [changed, setChanged] = useState<string>();

  const look = useCallback(async () => {
    if (revision === undefined) return;
    try {
      const { id, rev, pathDisplay } = await findMoved(
        opened,
        getp('cowork-agent').fileGetMetadata,
      );
      onFind({ id, path: pathDisplay });
      // An answer about a revision that was saved over meanwhile says nothing of the new one.
      if (rev !== revision) setChanged(revision);
    } catch (error) {
      log.debugLocal('Failed to look for a newer revision', error);
    }
  }, [opened, revision, onFind]);

  useEffect(() => {
    if (revision === undefined) return;
    let isOver = false;
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      timer = setTimeout(async () => {
        await look();
        if (!isOver) wait();
      }, buildSettings.coworkFileWatchMs);
    };
    wait();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [look, revision]);

  return { hasChanged: revision !== undefined && changed === revision, look };
}
