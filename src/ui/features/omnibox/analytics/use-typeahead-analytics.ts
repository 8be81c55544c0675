/*
 * Gives the omnibox one stable object of reporting methods. Each drawing puts the current options,
 * mode and filters into a ref, and the methods read them from there when called, so they see new
 * values without being made anew. A row goes through describe, which adds the query and the list
 * around it, and then to the event for its type. Between calls the object remembers the last query
 * reported, the input times not yet sent and the timer for an empty search.
 */
import { useAtomValue } from 'jotai';
import { useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { isLiveRow, isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { filtersFromQuery } from '#typeahead/search-filters/filters-from-query.ts';
import {
  resultLaunchEvent,
  type SearchEventContext,
  useSearchResultEvents,
} from '#ui/features/results/entry.ts';
import { knownFiltersAtom } from '../search/known-filters.ts';
import { useOmniboxScope } from '../state/omnibox-state.ts';
import { noResultsShownEvent, searchQueryChangeEvent } from './omnibox-events.ts';
import {
  typeaheadAnalyticsResultType,
  typeaheadConsumptionMethod,
  typeaheadResultAnalyticsFields,
} from './row-properties.ts';

export interface TypeaheadAnalyticsOptions {
  query: string;
  /** The rows as they are shown. */
  rows: readonly TypeaheadResult[];
  featureLine: string;
  /**
   * Left undefined, this becomes "search_bar" when a query is reported and "search_dropdown" for a
   * tooltip, and stays undefined when nothing was found. Events built by describe alone always say
   * "search_dropdown".
   */
  actionSurfaceComponent?: string | undefined;
  veskActionSurface?: string | undefined;
}

/** How long a key and the drawing after it took, in milliseconds. */
export interface InputPerformance {
  inputLagMs: number;
  inputRenderMs: number;
}

/** Milliseconds: whoever goes on typing isn't told to have found nothing. */
const noResultsDelayMs = 1000;

export type TypeaheadAnalytics = ReturnType<typeof useTypeaheadAnalytics>;

/** Reports what is typed, and what becomes of the rows. */
export function useTypeaheadAnalytics(options: TypeaheadAnalyticsOptions) {
  const analytics = useAnalytics();
  const events = useSearchResultEvents();
  const knownFilters = useAtomValue(knownFiltersAtom);
  const mode = useAtomValue(useOmniboxScope().modeAtom);
  const latest = useRef({ ...options, mode, knownFilters });
  // Without a list of dependencies this runs after every committed drawing. As a layout effect it
  // comes before the ordinary effects, so one that reports rows already finds the options of the
  // same drawing.
  useLayoutEffect(() => {
    latest.current = { ...options, mode, knownFilters };
  });
  const noResultsTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // The timer is read at unmounting, not at mounting, so the one then waiting is stopped and
  // nothing is reported for an omnibox that is gone.
  useEffect(() => () => clearTimeout(noResultsTimer.current), []);

  return useMemo(() => {
    // These two live as long as the memoized object. When analytics or events change, both start
    // empty, and the current query can be reported once more.
    let loggedQuery = '';
    let inputTimes: InputPerformance[] = [];
    const { searchAttemptSessionManager, searchSessionManager, reportQepEvent } = analytics;

    // The default for the filters is worked out only when none are given. An empty list counts as
    // given and sends no filters.
    function describe(row: TypeaheadResult, filters: readonly SearchFilter[] = filtersOf(row)) {
      const { query, rows, featureLine, veskActionSurface, mode } = latest.current;
      // A row without a known latency reports -1, which keeps it apart from one that took 0 ms.
      const context: SearchEventContext = {
        results: rows,
        query,
        filters,
        featureLine,
        veskActionSurface,
        omniboxFocusMode: mode,
        omniboxDropdownSection: row.sectionId,
        typeaheadPipelineUuid: row.pipelineUuid,
        timeToCompletionMs: row.metadata?.latency ?? -1,
        typeaheadResultConsumptionMethod: typeaheadConsumptionMethod(row.type),
      };
      return {
        ...context,
        actionSurfaceComponent: 'search_dropdown',
        typeaheadResultType: row.type,
        typeaheadScore: row.score,
        typeaheadScoringNotes: row.scoringNotes,
      };
    }

    // For events that take the fields of the row apart from the row itself, of which only the uuid
    // goes along. Opening and showing use withRow instead, which hands over the whole result.
    const typeaheadRow = (row: TypeaheadResult, filters?: readonly SearchFilter[]) => ({
      ...describe(row, filters),
      row: { uuid: row.uuid },
      rowProperties: typeaheadResultAnalyticsFields(row),
    });

    /** The filters that the query names, and the one that the row stands for. */
    function filtersOf(row: TypeaheadResult): SearchFilter[] {
      // A query that names two filters gives those two for an ordinary row, and three for a
      // search-filter row, whose own filter comes last.
      const { query, knownFilters: known } = latest.current;
      const named = filtersFromQuery(query, [], known);
      return row.type === 'search-filter' ? [...named, row.result] : named;
    }

    return {
      /** To be called with each list of rows for a query that isn't empty. */
      onResultsReturned(
        searchQueryUuid: string,
        queryString: string,
        rows: readonly TypeaheadResult[],
      ): void {
        // Only the first list for a query is reported; later lists for the same one add nothing.
        // Just the last query is remembered, so typing "a", "ab" and "a" again reports three
        // times. The starting value is empty text, so an empty query is never reported.
        if (queryString === loggedQuery) return;
        loggedQuery = queryString;
        // Takes the times gathered since the last report and starts a new list, so none is sent
        // twice. The slowest counts: lags of 5, 12 and 8 ms are sent as 12. With no times both
        // fields are left out, as Math.max of nothing is -Infinity.
        const times = inputTimes;
        inputTimes = [];
        const { featureLine, actionSurfaceComponent, veskActionSurface } = latest.current;
        // Both lists of ids are joined with commas. Rows for previous queries are left out of the
        // first, and the second holds only recommendations that have a request id.
        reportQepEvent(
          searchQueryChangeEvent({
            resultUuidList: rows
              .flatMap(({ type, uuid }) => (type === 'previous-query' ? [] : uuid))
              .join(),
            typeaheadRecommendationRequestIdList: rows
              .flatMap((row) =>
                row.type === 'recommendation'
                  ? (row.result.typeaheadRecommendationRequestId ?? [])
                  : [],
              )
              .join(),
            featureLine,
            actionSurfaceComponent: actionSurfaceComponent ?? 'search_bar',
            veskActionSurface,
            searchQueryUuid,
            queryString,
            searchAttemptId: searchAttemptSessionManager.getSessionIdOrUndefined(),
            searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
            ...(times.length > 0 && {
              inputLagMs: Math.max(...times.map(({ inputLagMs }) => inputLagMs)),
              inputRenderLatencyMs: Math.max(...times.map(({ inputRenderMs }) => inputRenderMs)),
            }),
          }),
        );
      },

      /** To be called when a search has ended, with all rows that came. */
      onResultsReturnedComplete(query: string, rows: readonly TypeaheadResult[]): void {
        // Comes before the check below, so a search that found something, or an empty query, also
        // cancels the wait of the one before. If two searches end with nothing at 0 and 600 ms,
        // one event is sent, at 1600 ms.
        clearTimeout(noResultsTimer.current);
        if (!query || rows.some(isFound)) return;
        noResultsTimer.current = setTimeout(() => {
          // Read when the timer fires, so the event carries the options of that moment, not those
          // of a second earlier.
          const { featureLine, actionSurfaceComponent, veskActionSurface } = latest.current;
          reportQepEvent(
            noResultsShownEvent({
              searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
              veskActionSurface: veskActionSurface ?? 'search_typeahead',
              actionSurfaceComponent,
              featureLine,
            }),
          );
        }, noResultsDelayMs);
      },

      qepLogResultCopy(row: TypeaheadResult): void {
        // Rows whose type has no analytics name, such as desktop-file, send nothing when copied.
        // The empty list keeps the filters of the query out of the event.
        if (typeaheadAnalyticsResultType(row.type))
          events.logTypeaheadResultCopy(typeaheadRow(row, []));
      },
      qepLogAddToStack(row: TypeaheadResult, stack?: Stack): void {
        events.logSearchResultAddedToStack_Typeahead({
          ...typeaheadRow(row),
          ...(stack && { stack }),
        });
      },
      qepLogResultSummarize(row: TypeaheadResult): void {
        events.logSearchResultSummarized_Typeahead(typeaheadRow(row));
      },
      qepLogResultTooltipShown(row: TypeaheadResult): void {
        const event = typeaheadRow(row);
        // Replaces the fixed component that describe sets, as a tooltip may be shown on another
        // surface. It has to follow the spread of the event to win.
        const { actionSurfaceComponent = 'search_dropdown' } = latest.current;
        events.logTypeaheadResultHover({
          ...event,
          actionSurfaceComponent,
          rowProperties: { ...event.rowProperties, rightRailOpened: true },
        });
      },

      qepLogResultOpen(row: TypeaheadResult, launchMethod: 'enter' | 'click') {
        const event = { ...describe(row), launchMethod };
        // The cases look alike, but each narrows the row, so that its result has the type which
        // that event method takes. A type with no method of its own goes to the default.
        switch (row.type) {
          case 'search-result':
            return events.logSearchResultOpen(withRow(event, row.result));
          case 'recommendation':
            return events.logRecommendationOpen(withRow(event, row.result));
          case 'native-recommendation':
            return events.logNativeRecommendationOpen(withRow(event, row.result));
          case 'draft-with-source':
            return events.logDraftWithSourceOpen(withRow(event, row.result));
          case 'draft-from-template':
            return events.logDraftFromTemplateOpen(withRow(event, row.result));
          case 'draft-from-tone':
            return events.logDraftFromToneOpen(withRow(event, row.result));
          case 'answer-suggestion':
            return events.logAskSuggestionOpen(withRow(event, row.result));
          case 'organize-user-query':
            return events.logOrganizeUserQueryOpen(withRow(event, row.result));
          default: {
            const properties = typeaheadResultAnalyticsFields(row);
            // The ids are spread last, so they win over a property of the same name. Nobody waits
            // for the report, so opening the row isn't held up.
            void analytics.reportSessionAwareQepEvent(['search-session', 'search-attempt'], (ids) =>
              resultLaunchEvent({ ...properties, launchMethod, resultUuid: row.uuid, ...ids }),
            );
          }
        }
      },
      qepLogResultShown(row: TypeaheadResult): void {
        // Four types report being shown. Any other row passes through here without an event, even
        // one whose opening is reported.
        const event = describe(row);
        if (row.type === 'search-result') events.logSearchResultShown(withRow(event, row.result));
        if (row.type === 'recommendation') {
          events.logRecommendationShown(withRow(event, row.result));
        }
        if (row.type === 'native-recommendation') {
          events.logNativeRecommendationShown(withRow(event, row.result));
        }
        if (row.type === 'draft-with-source') {
          events.logDraftWithSourceShown(withRow(event, row.result));
        }
      },

      /** The times go along with the next query that is reported. */
      logTypeaheadInputPerformance(times: InputPerformance): void {
        inputTimes.push(times);
      },
    };
  }, [analytics, events]);
}

/** Neither what is typed nor a sign that the cloud is still searching. */
function isFound(row: TypeaheadResult): boolean {
  // A row that repeats the query never counts. A live row counts only as a search-result; a row
  // that is neither counts whatever its type.
  return !isQueryRow(row) && (!isLiveRow(row) || row.type === 'search-result');
}

function withRow<Event extends object, Row>(event: Event, row: Row): Event & { row: Row } {
  return { ...event, row };
}
