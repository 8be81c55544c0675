/*
 * Measures two things about an answer: how long its first words take, and how long the user stays
 * with it. The first hook follows the loading state, with a start time kept in a ref between
 * renders. The second opens and ends a dwell session as the card scrolls in and out of view and
 * the window gains and loses focus. Both report through the analytics context and mark what they
 * send with the same feature line.
 */
import { useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';
import { answersTtfcEvent } from '../search-page-events.ts';
import type { AnswerLoadingState } from './use-answer-conversation.ts';

const featureLine = 'multi_answers';
const metrics = createMetrics('multi-answers');

/** Tells how long the user waits for the first words of an answer. */
export function useTimeToFirstContent(query: string, loadingState: AnswerLoadingState): void {
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  // A ref, since noting the time must not render again. Undefined means that nothing is being
  // timed.
  const startedAt = useRef<number>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each query is waited for anew
  useEffect(() => {
    if (loadingState === 'initiating') startedAt.current = performance.now();
  }, [query, loadingState]);
  useEffect(() => {
    // An answer that streams without having been seen in 'initiating' has no start, so it isn't
    // reported.
    if (loadingState !== 'streaming' || startedAt.current === undefined) return;
    const timeToCompletionMs = performance.now() - startedAt.current;
    // Cleared before the report, so that a later run of this effect while still streaming doesn't
    // count the same wait twice.
    startedAt.current = undefined;
    const { surface, buildChannel } = getEnvironmentContext() ?? {};
    reportQepEvent(
      answersTtfcEvent({
        actionSurface: 'search_results',
        featureLine,
        timeToCompletionMs,
        veskSurface: surface,
        veskBuildChannel: buildChannel,
        searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
      }),
    );
    metrics.recordStatRemote('answers/ttfc', timeToCompletionMs);
  }, [loadingState, reportQepEvent, searchSessionManager]);
}

/** While the answer is in view and the window has the user's eye, they read it. */
export function useAnswerDwell(element: Element | null, queryString: string): void {
  const { implicitAnswerDwellManager: dwell, searchSessionManager } = useAnalytics();
  const { searchQueryUuid } = useSearchQueryId();
  useEffect(() => {
    if (!element) return;
    let isVisible = false;
    const begin = async () => {
      await dwell.extendOrCreateSession();
      dwell.updateProperties({
        queryString,
        entryPoint: 'search_bar_inline',
        searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
        searchQueryUuid,
        featureLine,
      });
    };
    const end = (reason: string) => {
      if (dwell.getSession()) void dwell.endSession(reason);
    };
    const observer = new IntersectionObserver((entries) => {
      // Several changes may come in one batch; the last entry is the current one.
      isVisible = entries.at(-1)?.isIntersecting ?? false;
      if (!isVisible) end('scrolled');
      else if (document.hasFocus()) void begin();
    });
    observer.observe(element);
    const listeners = new AbortController();
    const { signal } = listeners;
    // Coming back to the window counts only if the card is still in view.
    window.addEventListener('focus', () => isVisible && void begin(), { signal });
    window.addEventListener('blur', () => end('lost_focus'), { signal });
    return () => {
      observer.disconnect();
      listeners.abort();
      // Runs on unmount and when the query or element changes, so that a session doesn't carry
      // over to the next answer.
      end('scrolled');
    };
  }, [element, dwell, searchSessionManager, queryString, searchQueryUuid]);
}
