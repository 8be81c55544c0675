/*
 * Measures paints of the page and the moment it looks complete, and hands them to the host's
 * logger. Each measurement first sets a mark in the shared preview session, then is logged under
 * its own name. When the page is complete, the steps marked so far are logged as well, one record
 * per step. Leaving the effect stops whatever hasn't been told yet.
 */
import { useEffect, useRef } from 'react';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import type { PreviewType } from '../../state/preview-type.ts';
import { useViewerStore } from '../../state/viewer-store.ts';
import { PreviewPerfMark, previewPerfSession } from '../preview-perf-session.ts';
import { currentPreviewSession } from '../use-preview-session.ts';
import { onTTVC } from './on-ttvc.ts';

/** Logs when the page and the preview were painted. Nothing is measured for hosts that don't want to know. */
export function usePreviewTimingLogs(previewType: PreviewType): void {
  const { logger, isLoggedIn } = useFileViewerContext();
  const store = useViewerStore();
  // Read when something is logged, so a new preview type or login state shows up in the tags
  // without restarting the measurements.
  const latest = useRef({ previewType, isLoggedIn });
  useEffect(() => {
    latest.current = { previewType, isLoggedIn };
  });
  useEffect(() => {
    if (!logger.logDuration) return;
    const log = (
      eventName: string,
      durationInMs: number,
      tags: Readonly<Record<string, string>>,
      isPaint = false,
    ) => {
      const session = currentPreviewSession(store);
      // False for records that aren't paints; spreading false adds no tags.
      const common = isPaint && {
        file_flip: String(session?.extra.was_flipped ?? false),
        logged_in_user: String(latest.current.isLoggedIn),
      };
      logger.logDuration?.({
        eventName,
        durationInMs,
        session,
        tags: { ...tags, ...common },
        ...(isPaint && { shouldLogToHive: true }),
      });
    };
    const stopPaints = observePaints((eventName, time) => {
      // Marks the moment of the report, whereas the log below carries the time of the paint
      // itself. A time of 0 is marked but not logged.
      previewPerfSession.mark(paintMarks[eventName]);
      if (time) log(eventName, time, { navigation_type: pageNavigationType() }, true);
    });
    const stopComplete = onTTVC(({ duration, detail }) => {
      // Set before the timeline is read, so that this step is part of it.
      previewPerfSession.mark(PreviewPerfMark.FVSDK_MARK_TTVC);
      const navigation_type = detail.navigationType === 'script' ? 'ajax' : 'page_load';
      if (duration) log('visually_complete', duration, { navigation_type }, true);
      const start = previewPerfSession.getStartEntry();
      if (!start) return;
      const name = `preview_timeline_ttvc_${latest.current.previewType}`;
      // With a start at 500 and a step at 800, the step is logged with 300, and the last record
      // below gives the start itself as 500.
      for (const [event, time] of Object.entries(previewPerfSession.getEventTimeline())) {
        log(name, time, { event });
      }
      log(name, start.startTime, { event: 'session_start_since_load' });
    });
    return () => {
      stopPaints();
      stopComplete();
    };
  }, [logger, store]);
}

const paintMarks = {
  first_contentful_paint: PreviewPerfMark.FVSDK_MARK_FCP,
  largest_contentful_paint: PreviewPerfMark.FVSDK_MARK_LCP,
} as const;

type Paint = keyof typeof paintMarks;

/** Of the page. What is over already is told too. */
function observePaints(tell: (paint: Paint, time: number) => void): () => void {
  // Tells once: the observer disconnects at the first entry that fits. Of several in one batch the
  // last is taken, and for type "paint" only the first contentful one fits.
  const observe = (type: string, paint: Paint) => {
    const observer = new PerformanceObserver((list) => {
      const entry = list
        .getEntries()
        .findLast(({ name }) => type !== 'paint' || name === 'first-contentful-paint');
      if (!entry) return;
      observer.disconnect();
      tell(paint, entry.startTime);
    });
    // `buffered` also delivers entries from before the observer existed, which matters when a
    // viewer opens long after the page was painted.
    observer.observe({ type, buffered: true });
    return observer;
  };
  const observers = [
    observe('paint', 'first_contentful_paint'),
    observe('largest-contentful-paint', 'largest_contentful_paint'),
  ];
  return () => {
    for (const observer of observers) observer.disconnect();
  };
}

function pageNavigationType(): string {
  // Gives the browser's own word, such as "reload", and "navigate" when there is no such entry.
  const [entry] = performance.getEntriesByType('navigation');
  return entry instanceof PerformanceNavigationTiming ? entry.type : 'navigate';
}
