import { atom } from 'jotai';
import { useCallback, useMemo } from 'react';
import type { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useFileViewerContext } from './file-viewer-context.ts';
import { useViewerStore } from './viewer-store.ts';

type FileAction = (context: PreviewActionContext) => void;

export interface FileFlipActions {
  flipToNextFile: FileAction;
  flipToPreviousFile: FileAction;
  flipToNextSlideshowFile: FileAction;
  flipToPreviousSlideshowFile: FileAction;
}

/** The ways to the other files that the host has opened this one with. */
export function useFileFlipActions(): FileFlipActions {
  const { logUserAction, optionalIOClients } = useFileViewerContext('useFileFlipActions');
  const { navigationClient } = optionalIOClients;
  return useMemo(() => {
    const flip =
      (action: ViewerUserAction, go: keyof FileFlipActions): FileAction =>
      (context) => {
        logUserAction(action, context);
        navigationClient?.[go]?.();
      };
    const { FlipNext, FlipPrevious, FlipNextSlideshow, FlipPreviousSlideshow } = ViewerUserAction;
    return {
      flipToNextFile: flip(FlipNext, 'flipToNextFile'),
      flipToPreviousFile: flip(FlipPrevious, 'flipToPreviousFile'),
      flipToNextSlideshowFile: flip(FlipNextSlideshow, 'flipToNextSlideshowFile'),
      flipToPreviousSlideshowFile: flip(FlipPreviousSlideshow, 'flipToPreviousSlideshowFile'),
    };
  }, [logUserAction, navigationClient]);
}

/** Why the host gives no files away, in its own words. While there is a reason, error pages offer no download. */
export const downloadBlockingEntriesAtom = atom<readonly string[]>([]);

/** Whether the host asks if the file is to be deleted. */
export const isDeleteDialogOpenAtom = atom(false);

/** Gives what lets the host delete a file. */
export function useDeleteFile(): (context: PreviewActionContext, key: string) => void {
  const { logUserAction, optionalIOClients } = useFileViewerContext('useDeleteFile');
  const { fileActionsClient } = optionalIOClients;
  const store = useViewerStore();
  return useCallback(
    (context, key) => {
      const log = (action: ViewerUserAction) => () => logUserAction(action, context);
      logUserAction(ViewerUserAction.DeleteStart, context, { key });
      fileActionsClient?.delete(key, {
        onDelete: () => {},
        onDeleteSuccess: log(ViewerUserAction.DeleteSuccess),
        onDeleteFailed: log(ViewerUserAction.DeleteFailed),
        onDeleteFailedNoPermission: log(ViewerUserAction.DeleteFailedNoPermission),
        onDeleteCancel: log(ViewerUserAction.DeleteCancel),
        setDeleteFileModalOpen: (isOpen) => store.set(isDeleteDialogOpenAtom, isOpen),
      });
    },
    [logUserAction, fileActionsClient, store],
  );
}
