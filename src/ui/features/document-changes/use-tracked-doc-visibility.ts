/*
 * Tells the tracking service when a document's element comes on screen and when it leaves.
 * Scrolling and switching browser tabs both end in `tell`, which reports only real changes.
 */
import { useEffect, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('tracked-documents');

/** How much of the badge counts as seen. */
const threshold = 0.1;

/** Has a document looked up as long as the element with the answered reference is on screen. */
export function useTrackedDocVisibility(documentKey: string) {
  // State instead of a ref, so that the effect runs once the element is attached.
  const [element, setElement] = useState<Element | null>(null);
  useEffect(() => {
    if (!element) return;
    const tracking = getp('document-tracking');
    const failed = (error: unknown) => log.warnLocal('A document is not tracked', error);
    let isInView = false;
    let isActive = false;
    let isTracked = false;
    const tell = () => {
      const wasActive = isActive;
      isActive = isInView && document.visibilityState === 'visible';
      if (isActive === wasActive) return;
      // Tracking is asked for once per run of the effect, at the first sight.
      if (isActive && !isTracked) {
        isTracked = true;
        tracking.ensureTracked([{ documentKey }]).catch(failed);
      }
      const report = isActive ? tracking.reportActive : tracking.reportInactive;
      report(documentKey).catch(failed);
    };
    const observer = new IntersectionObserver(
      (entries) => {
        // Entries come oldest first, so the last one holds the current position.
        isInView = entries.at(-1)?.isIntersecting ?? false;
        tell();
      },
      { threshold },
    );
    observer.observe(element);
    document.addEventListener('visibilitychange', tell);
    return () => {
      observer.disconnect();
      document.removeEventListener('visibilitychange', tell);
      // Makes `tell` report inactive on cleanup, if active was the last report.
      isInView = false;
      tell();
    };
  }, [element, documentKey]);
  return setElement;
}
