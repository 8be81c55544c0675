/*
 * Turns the life of a badge into analytics events with the same basic properties. "shown" comes
 * from an effect on the change state; the other events come from the returned functions.
 * `reportClick` has to come first, as it notes the versions that `reportReview` and `reportClose`
 * send.
 */
import { useEffect, useMemo, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { DocumentChangeState, SummaryVote } from '#services/document-tracking/contract.ts';

export interface ChangeBadgeFacts {
  documentKey: string;
  actionSurfaceComponent: string;
  /**
   * While this is undefined, neither "shown" nor "click" is reported.
   */
  changeState: DocumentChangeState | undefined;
}

/** Reports when a badge is seen, opened and closed, and what the user thinks of its summary. */
export function useChangeBadgeAnalytics({
  documentKey,
  actionSurfaceComponent,
  changeState,
}: ChangeBadgeFacts) {
  const { reportQepEvent } = useAnalytics();
  // Holds keys such as "plan:1:2". The same state arriving again is not reported twice, but
  // version 3 makes "plan:1:3" and counts anew.
  const shown = useRef(new Set<string>());
  /** The versions that the open popover tells of. They may be seen, or old, when it closes. */
  const opened = useRef<DocumentChangeState>(undefined);
  // Memoized because the effect below depends on it.
  const report = useMemo(
    () => (action: string, properties: object) => {
      const featureLine = 'document_changes';
      const all = { featureLine, documentKey, actionSurfaceComponent, ...properties };
      const object = 'document_change_badge';
      reportQepEvent({ class: 'vesk', action, object, properties: all });
    },
    [reportQepEvent, documentKey, actionSurfaceComponent],
  );
  useEffect(() => {
    if (!changeState?.hasNew) return;
    const { oldVersion, newVersion } = changeState;
    const key = [documentKey, oldVersion, newVersion].join(':');
    if (shown.current.has(key)) return;
    shown.current.add(key);
    report('shown', { oldVersion, newVersion });
  }, [documentKey, changeState, report]);

  return {
    reportClick() {
      if (!changeState) return;
      opened.current = changeState;
      report('click', changeState);
    },
    reportClose(closeDetail: 'seen' | 'dismissed') {
      // Closing without a noted click reports nothing. As the note is cleared below, a second
      // close is silent too.
      if (!opened.current) return;
      report('close', { ...opened.current, closeDetail });
      opened.current = undefined;
    },
    reportReview(reviewVote: SummaryVote) {
      if (opened.current) report('review', { ...opened.current, reviewVote });
    },
  };
}
