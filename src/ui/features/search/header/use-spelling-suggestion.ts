/*
 * Decides whether a spelling correction is worth showing, and reports to analytics when one
 * appears and which way the user chose. The correction that passes the check is what the hook
 * expects as `shown`. Both events are built from the same description, made afresh at the moment
 * of reporting.
 */
import { useEffect, useEffectEvent } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { QueryAnnotations } from '#services/hvk-api/contract.ts';
import { describeFilters } from '#ui/features/results/entry.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';
import { spellCorrectSelectEvent, spellCorrectShownEvent } from '../search-page-events.ts';

export interface Correction {
  correctedQuery: string;
  originalQuery: string;
  tokens: QueryAnnotations['tokens'];
}

/** How the search has understood the query, unless it has searched for what was asked. */
export function correctionOf(
  { correctedQuery, originalQuery, tokens }: Partial<QueryAnnotations> = {},
  askedQuery: string,
): Correction | undefined {
  if (!correctedQuery || !originalQuery || !tokens) return undefined;
  // If "helo" was asked and became "hello", there is a correction; if "hello" itself was asked,
  // there is none.
  if (correctedQuery === originalQuery || correctedQuery === askedQuery) return undefined;
  return { correctedQuery, originalQuery, tokens };
}

/** Tells each time that a suggestion comes into view, and what the user makes of it. */
export function useSpellCorrectionEvents(
  shown: Correction | undefined,
  activeFilters: readonly SearchFilter[],
) {
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  const { searchQueryUuid } = useSearchQueryId();
  const describe = () => ({
    searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
    searchQueryUuid,
    activeFilters: describeFilters(activeFilters),
    queryString: shown?.originalQuery,
  });
  // As an effect event it reads the current filters and ids, yet a change in them doesn't report
  // the same suggestion again.
  const reportShown = useEffectEvent(() => reportQepEvent(spellCorrectShownEvent(describe())));
  const correctedQuery = shown?.correctedQuery;
  useEffect(() => {
    if (correctedQuery) reportShown();
  }, [correctedQuery]);
  return (spellCorrectAction: 'corrected' | 'ignored') =>
    reportQepEvent(spellCorrectSelectEvent({ ...describe(), spellCorrectAction }));
}
