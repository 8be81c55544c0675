/*
 * Tells analytics and onboarding how a search attempt begins, brings its first results or is
 * cleared, without making the search wait for them.
 */
import { reportSessionAwareQepEvent } from '#analytics/sessions/report-session-aware-event.ts';
import {
  SearchAttemptEndReason,
  searchAttemptSessionManager,
} from '#analytics/sessions/session-managers.ts';
import { getp } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('useSearch');

/** The user has emptied the field instead of searching for something else. */
export function endClearedAttempt(): void {
  // The field can be emptied without an attempt that has a query, and then there is nothing to
  // end.
  if (!searchAttemptSessionManager.getSession()?.properties.query) return;
  void searchAttemptSessionManager.endSession(SearchAttemptEndReason.QUERY_MANUALLY_CLEARED);
}

/** Onboarding offers other things to those who know the search. */
export function noteFirstSearch(): void {
  getp('onboarding')
    .set('hasPerformedFirstSearch', true)
    .catch((error: unknown) => log.warnRemoteNoPii('The first search was not noted', error));
}

export function reportFirstResults(properties: {
  queryString: string;
  searchRequestId: string | undefined;
  timeToCompletionMs: number;
}): void {
  // Without a context both values are undefined, and the event is still reported.
  const { surface, buildChannel } = getEnvironmentContext() ?? {};
  // The session ids are spread last, so they would win over a property of the same name.
  reportSessionAwareQepEvent(['search-session', 'search-attempt'], (ids) => ({
    class: 'vesk',
    action: 'shown',
    object: 'vesk_search_first_results',
    properties: {
      actionSurface: 'search_results',
      veskBuildChannel: buildChannel,
      veskSurface: surface,
      ...properties,
      ...ids,
    },
  }));
}
