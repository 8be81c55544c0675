import { useEffect, useRef } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import { currentPreviewSession } from './use-preview-session.ts';
import type { DurationRecord } from './viewer-logger.ts';

/**
 * Logs how long ago something was marked in the page's performance timeline, once `isEnabled` becomes true.
 * The mark is used up: without a new one, nothing more is logged.
 */
export function useLogDurationSinceMark(
  markName: string,
  tags: DurationRecord['tags'],
  isEnabled = true,
): void {
  const { logger } = useFileViewerContext('useLogDurationSinceMark');
  const store = useViewerStore();
  const wasEnabled = useRef(false);
  useEffect(() => {
    const isDue = isEnabled && !wasEnabled.current;
    wasEnabled.current = isEnabled;
    const mark = isDue ? performance.getEntriesByName(markName, 'mark').at(-1) : undefined;
    if (!mark) return;
    performance.clearMarks(markName);
    logger.logDuration?.({
      ...{ eventName: markName, durationInMs: performance.now() - mark.startTime, tags },
      session: currentPreviewSession(store),
    });
  }, [markName, tags, isEnabled, logger, store]);
}
