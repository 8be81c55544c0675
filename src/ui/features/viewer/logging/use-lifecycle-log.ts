import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { FilePreviewLifecycleEvent, isInOrder } from './lifecycle-event.ts';
import { getPreviewSession, putPreviewSession } from './preview-session.ts';
import type { FileViewerLogger } from './viewer-logger.ts';

type Fields = Readonly<Record<string, unknown>>;

/** Gives what logs a step of a preview. One that can't come now is reported as such and changes nothing. */
export function useLogLifecycleEvent(): (
  previewSessionId: string,
  event: FilePreviewLifecycleEvent,
  extra?: Fields,
) => void {
  const { logger } = useFileViewerContext('useLogLifecycleEvent');
  const latest = useRef(logger);
  useLayoutEffect(() => {
    latest.current = logger;
  });
  return useCallback((id, event, extra = {}) => {
    logLifecycleEvent(latest.current, id, event, extra);
  }, []);
}

export function logLifecycleEvent(
  logger: FileViewerLogger,
  previewSessionId: string,
  event: FilePreviewLifecycleEvent,
  extra: Fields,
): void {
  const record = getPreviewSession(previewSessionId);
  if (!record) return;
  if (!isInOrder(event, record.extra.last_event)) {
    const fields = { ...extra, current_event: event };
    logger.log(
      'invalid_logging_order',
      { ...record, extra: { ...record.extra, ...fields } },
      fields,
    );
    return;
  }
  const file_preview_timeline = { ...record.extra.file_preview_timeline, [event]: Date.now() };
  const updated = { ...record, extra: { ...record.extra, ...extra, file_preview_timeline } };
  logger.log(event, updated, extra);
  putPreviewSession(previewSessionId, {
    ...updated,
    extra: { ...updated.extra, last_event: event },
  });
}

/**
 * Logs that the contents are asked for, and that they have come. Every renderer calls it before it draws
 * anything: it logs in the layout phase, so what is drawn in the same pass counts as drawn afterwards.
 */
export function useLogDownloadStep(previewSessionId: string, isContentThere: boolean): void {
  const log = useLogLifecycleEvent();
  useLayoutEffect(() => {
    log(previewSessionId, FilePreviewLifecycleEvent.FilePreviewDownloadAttempted);
  }, [log, previewSessionId]);
  useLayoutEffect(() => {
    if (!isContentThere) return;
    log(previewSessionId, FilePreviewLifecycleEvent.FilePreviewDownloadSucceeded);
  }, [log, previewSessionId, isContentThere]);
}

/** Gives what tells that a preview is on screen. Only the first call counts. */
export function useRenderSucceededReporter(
  previewSessionId: string,
  onRenderSucceeded: (() => void) | undefined,
): () => void {
  const log = useLogLifecycleEvent();
  const reported = useRef<string>(undefined);
  const latest = useRef(onRenderSucceeded);
  useEffect(() => {
    latest.current = onRenderSucceeded;
  });
  return useCallback(() => {
    if (reported.current === previewSessionId) return;
    reported.current = previewSessionId;
    log(previewSessionId, FilePreviewLifecycleEvent.FilePreviewRenderSucceeded);
    latest.current?.();
  }, [log, previewSessionId]);
}
