import { useCallback } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import type { PreviewActionContext } from './action-context.ts';
import { currentPreviewSession } from './use-preview-session.ts';

/** Gives what logs that the user has been told of a failure, and in which part of the viewer. */
export function useViewerErrorNotice(): (context: PreviewActionContext) => void {
  const { logger } = useFileViewerContext('useViewerErrorNotice');
  const store = useViewerStore();
  return useCallback(
    (context) => {
      const session = currentPreviewSession(store);
      logger.log('error_shown', session, { context });
    },
    [logger, store],
  );
}
