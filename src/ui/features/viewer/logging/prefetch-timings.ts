import { useCallback } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { previewPerfSession } from './preview-perf-session.ts';

/** Gives what logs how long contents took that were asked for ahead. Times are those of `performance.now()`. */
export function usePrefetchTimings(): (start: number, end: number) => void {
  const { logger, sourceSession, isLoggedIn } = useFileViewerContext();
  return useCallback(
    (start, end) => {
      const begin = previewPerfSession.getStartEntry()?.startTime ?? 0;
      const tags = {
        // A viewer opens in a page that is there already.
        navigation_type: 'ajax',
        file_flip: String(sourceSession.was_flipped ?? false),
        source_context: sourceSession.source_context ?? '',
        logged_in_user: String(isLoggedIn),
      };
      const durations = {
        'prefetch.time_to_start_prefetch': start - begin,
        'prefetch.prefetch_duration': end - start,
        'prefetch.time_to_complete_prefetch': end - begin,
      };
      for (const [eventName, durationInMs] of Object.entries(durations)) {
        logger.logDuration?.({ eventName, durationInMs, tags, shouldLogToHive: true });
      }
    },
    [logger, sourceSession, isLoggedIn],
  );
}
