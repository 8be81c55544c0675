import { useCallback, useEffect, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('cowork-page');

/**
 * Whether somebody else has changed a file since the revision that the user looks at.
 *
 * @param revision undefined while there is none: nobody asks then.
 */
export function useExternalFileChanges(path: string, revision: string | undefined) {
  const [changed, setChanged] = useState<string>();

  const look = useCallback(async () => {
    if (revision === undefined) return;
    try {
      const { rev } = await getp('cowork-agent').fileGetMetadata(path);
      // An answer about a revision that was saved over meanwhile says nothing of the new one.
      if (rev !== revision) setChanged(revision);
    } catch (error) {
      log.debugLocal('Failed to look for a newer revision', error);
    }
  }, [path, revision]);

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
