import { useEffect, useRef } from 'react';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { useViewerStore } from '../../state/viewer-store.ts';
import { currentPreviewSession } from '../use-preview-session.ts';

/**
 * Logs how long something took, once: from the last mark of this name (`performance.mark`) until `isOver`.
 * Without a mark by then there is nothing to be told.
 */
export function useLogDurationSinceMark(
  name: string,
  tags: Readonly<Record<string, string>>,
  isOver = true,
): void {
  const { logger } = useFileViewerContext();
  const store = useViewerStore();
  const wasOver = useRef(false);
  useEffect(() => {
    const isNews = isOver && !wasOver.current;
    wasOver.current = isOver;
    const mark = isNews ? performance.getEntriesByName(name, 'mark').at(-1) : undefined;
    if (!mark) return;
    performance.clearMarks(name);
    logger.logDuration?.({
      eventName: name,
      durationInMs: performance.now() - mark.startTime,
      tags,
      session: currentPreviewSession(store),
    });
  }, [name, tags, isOver, logger, store]);
}
