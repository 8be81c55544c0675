import { useCallback, useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { isChatIntentQuery } from '#typeahead/chat-intent.ts';
import { queryIntentEvent } from '../analytics/omnibox-events.ts';

export interface KeystrokeQueryIntentOptions {
  /** Whether a text can be a question by itself. */
  shouldUseKeystrokeQueryIntent: boolean;
  hasAttachments: boolean;
}

/**
 * Tells questions to the assistant from searches. Reports when what is typed begins to read like a
 * question, or ceases to: not every letter.
 */
export function useKeystrokeQueryIntent(
  query: string,
  { shouldUseKeystrokeQueryIntent: isOn, hasAttachments }: KeystrokeQueryIntentOptions,
): (query: string) => boolean {
  const { reportSessionAwareQepEvent } = useAnalytics();
  const reported = useRef<string>(undefined);
  useEffect(() => {
    if (!isOn) reported.current = undefined;
    const label = isChatIntentQuery(query) ? 'chat' : 'search';
    if (!isOn || !query || reported.current === label) return;
    reported.current = label;
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      queryIntentEvent({
        ...ids,
        keystrokeQueryIntentLabel: label,
        keystrokeQueryIntentMechanism: 'heuristics',
        queryString: query,
      }),
    );
  }, [query, isOn, reportSessionAwareQepEvent]);
  return useCallback(
    // Nothing can be searched for with an attachment.
    (text: string) => isOn && (hasAttachments || isChatIntentQuery(text)),
    [isOn, hasAttachments],
  );
}
