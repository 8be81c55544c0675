/*
 * Sends an event when the label of the query changes between chat and search. The effect runs for
 * each new query, and the ref remembers the last label sent, so further letters with the same
 * label send nothing.
 */
import { useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { queryIntentEvent } from './omnibox-events.ts';

/** Reports when what is typed begins to read like a question, or ceases to: not every letter. */
export function useQueryIntentReport(query: string, isChat: boolean, isUsed: boolean): void {
  const { reportSessionAwareQepEvent } = useAnalytics();
  const reported = useRef<string>(undefined);
  useEffect(() => {
    // Forgetting the label lets the next use report its first one again. An emptied query keeps
    // it, so typing on in the same vein stays silent.
    if (!isUsed) reported.current = undefined;
    const label = isChat ? 'chat' : 'search';
    if (!isUsed || !query || reported.current === label) return;
    reported.current = label;
    void reportSessionAwareQepEvent(['search-session'], (ids) =>
      queryIntentEvent({
        ...ids,
        keystrokeQueryIntentLabel: label,
        keystrokeQueryIntentMechanism: 'heuristics',
        queryString: query,
      }),
    );
  }, [query, isChat, isUsed, reportSessionAwareQepEvent]);
}
