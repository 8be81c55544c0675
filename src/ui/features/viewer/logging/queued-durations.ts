import { atom } from 'jotai';
import { useCallback, useEffect } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';
import { getPreviewSession } from './preview-session.ts';
import type { DurationRecord } from './viewer-logger.ts';

type QueuedDuration = Omit<DurationRecord, 'session'>;

/** The newest first. */
const queuedDurationsAtom = atom<readonly QueuedDuration[]>([]);

/** Gives what logs a duration with the look at a file that it belongs to, as soon as there is one. */
export function useQueueDuration(): (duration: QueuedDuration) => void {
  const store = useViewerStore();
  return useCallback(
    (duration) => store.set(queuedDurationsAtom, (queued) => [duration, ...queued]),
    [store],
  );
}

/** Logs what waits for this look at a file. */
export function useQueuedDurations(previewSessionId: string | undefined): void {
  const { logger } = useFileViewerContext();
  const store = useViewerStore();
  const queued = useViewerValue(queuedDurationsAtom);
  useEffect(() => {
    const session = getPreviewSession(previewSessionId ?? '');
    if (!session || queued.length === 0) return;
    store.set(queuedDurationsAtom, []);
    for (const duration of queued) logger.logDuration?.({ ...duration, session });
  }, [logger, store, queued, previewSessionId]);
}
