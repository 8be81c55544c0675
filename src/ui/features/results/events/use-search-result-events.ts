/*
 * Turns what happens to a row into an analytics event and sends it off without waiting. Each log
 * method starts from one of a few describing functions, which build on `describeRow`, and spreads
 * its own properties over the result, so that later ones win. Found results go through
 * `describeFound`, rows this machine had ready through `describeLocal`. Nearly everything is sent
 * by `report`, which adds the ids of the search session and attempt. The order of the spreads
 * decides the values in the event and must be kept.
 */
import { useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { getIsLauncher } from '#runtime/environment.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import type { OfferedSuggestion, TypedQuery } from '#typeahead/model.ts';
import type { ShownResult } from '../shown-result.ts';
import {
  describeDocument,
  describeFoundResult,
  describeSearch,
  flattenScoringNotes,
  type ReportedResult,
  type RowEventDetails,
  type SearchEventContext,
  titleForEvents,
} from './result-event-properties.ts';
import * as events from './result-events.ts';

/** An event about one row. */
export type RowEvent<Row> = SearchEventContext & RowEventDetails & { row: Row };

export type OpenEvent<Row> = RowEvent<Row> & {
  rightRailOpened?: boolean | undefined;
  launchMethod?: string | undefined;
};

/** The row stands in a section of the results page for its category. */
interface Categorized {
  categorizedResult?: boolean | undefined;
}

/** A recommendation names the request that brought it. */
export type ReportedRecommendation = ShownResult & {
  typeaheadRecommendationRequestId?: string | undefined;
  remotePipelineUuid?: string | undefined;
  predictionId?: string | undefined;
};

/** What the omnibox tells of any of its rows. */
export interface TypeaheadRowProperties {
  connector?: string | undefined;
  veskConnectorId?: string | undefined;
  title?: string | undefined;
  veskSearchResultType?: string | undefined;
  veskSourceType?: string | undefined;
  resultUpdatedAtMs?: number | undefined;
  searchRequestId?: string | undefined;
  searchResultSource?: string | undefined;
  typeaheadRecommendationRequestId?: string | undefined;
  typeaheadPipelineRemoteUuid?: string | undefined;
  predictionId?: string | undefined;
  typeaheadResultConsumptionMethod?: 'live' | 'hybrid' | 'local' | undefined;
  /** Set for a row on which the pointer rests. */
  rightRailOpened?: boolean | undefined;
}

export type TypeaheadRowEvent = RowEvent<{ uuid: string }> & {
  rowProperties: TypeaheadRowProperties;
};

/**
 * Reports what the user does with the rows of a search. Each event belongs to the search and the
 * attempt that it happened in.
 *
 * @param isTypeahead the rows of the omnibox, not those of the results page.
 */
export function useSearchResultEvents({ isTypeahead = true } = {}) {
  // The two functions are taken out so that the memo depends on them and not on the context
  // object: the log methods stay the same as long as these do.
  const { reportQepEvent, reportSessionAwareQepEvent } = useAnalytics();
  return useMemo(
    () => createSearchResultEvents(isTypeahead, { reportQepEvent, reportSessionAwareQepEvent }),
    [isTypeahead, reportQepEvent, reportSessionAwareQepEvent],
  );
}

type Reporters = Pick<
  ReturnType<typeof useAnalytics>,
  'reportQepEvent' | 'reportSessionAwareQepEvent'
>;
type Properties = Record<string, unknown>;
type BuildEvent = (properties: Properties) => QepEvent;

function createSearchResultEvents(isTypeahead: boolean, reporters: Reporters) {
  // The ids are spread last, so no property of a row can replace them. The event is built only
  // once they are known, and callers don't learn whether it was sent.
  const report = (build: BuildEvent, properties: Properties) => {
    void reporters.reportSessionAwareQepEvent(['search-session', 'search-attempt'], (ids) =>
      build({ ...properties, ...ids }),
    );
  };

  /** What the launcher offers before anything is typed begins no search. */
  const reportShown = ({ query }: SearchEventContext, properties: Properties) => {
    // Both conditions are needed: with a typed query, or outside the launcher, a showing belongs
    // to a search and gets its ids.
    if (getIsLauncher() && query === '') {
      void reporters.reportQepEvent(events.resultShownEvent(properties));
    } else report(events.resultShownEvent, properties);
  };

  // `sourceType` is only a fallback for events that name no source. A null score becomes
  // undefined, and the typeahead type is dropped on the results page even if the event has one.
  const describeRow = (event: RowEvent<{ uuid: string }>, sourceType: string): Properties => ({
    isTypeahead,
    ...describeSearch(event, event.row.uuid),
    actionSurfaceComponent: event.actionSurfaceComponent,
    veskSourceType: event.veskSourceType ?? sourceType,
    totalScore: event.typeaheadScore ?? undefined,
    typeaheadResultType: isTypeahead ? event.typeaheadResultType : undefined,
    ...flattenScoringNotes(event.typeaheadScoringNotes),
  });

  // On the results page the row's own score replaces the typeahead score: with 5 from the
  // typeahead and 0.8 on the row, 0.8 is told. In the omnibox the 5 stays.
  const describeFound = (event: RowEvent<ReportedResult> & Categorized): Properties => ({
    ...describeRow(event, 'connector'),
    ...describeFoundResult(event.row, event),
    ...(!isTypeahead && { totalScore: event.row.score ?? undefined }),
    categorizedResult: event.categorizedResult ?? false,
  });

  /** For rows that this machine had ready. */
  const describeLocal = (event: RowEvent<{ uuid: string }>): Properties => ({
    ...describeRow(event, 'local'),
    isPinned: false,
    searchResultSource: 'local_cache',
  });

  // Also the base for showings, which take out or overwrite what makes sense only for an opening.
  const describeOpening = (event: OpenEvent<{ uuid: string }>): Properties => ({
    ...describeLocal(event),
    rightRailOpened: event.rightRailOpened,
    launchMethod: event.launchMethod,
    veskActionSurface: event.veskActionSurface,
    fromUpstream: false,
  });

  // Tests for the key and not its value: a row with an undefined `predictionId` still passes the
  // key on, one without it leaves it out.
  const describeRecommendation = ({ row }: RowEvent<ReportedRecommendation>): Properties => ({
    ...describeDocument(row),
    typeaheadRecommendationRequestId: row.typeaheadRecommendationRequestId,
    typeaheadPipelineRemoteUuid: row.remotePipelineUuid,
    ...('predictionId' in row && { predictionId: row.predictionId }),
  });

  // The description of the recommendation comes second, so its document properties win over the
  // general ones.
  const openRecommendation = (event: OpenEvent<ReportedRecommendation>) =>
    report(events.resultLaunchEvent, {
      ...describeOpening(event),
      ...describeRecommendation(event),
    });

  const showRecommendation = (event: RowEvent<ReportedRecommendation>) => {
    // Nothing is launched by a showing, so the method is taken out here and `rightRailOpened` is
    // fixed to false below.
    const { launchMethod: _, ...properties } = describeOpening(event);
    reportShown(event, { ...properties, ...describeRecommendation(event), rightRailOpened: false });
  };

  /** For templates and tones, which have no source. */
  const openDraftPreset = (event: OpenEvent<{ uuid: string; title?: string }>) =>
    report(events.resultLaunchEvent, {
      ...describeOpening(event),
      typeaheadResultType: event.typeaheadResultType,
      resultUuid: event.row.uuid,
      title: event.row.title || '',
      veskSearchResultType: 'canned',
    });

  const describeTypeaheadRow = (event: TypeaheadRowEvent): Properties => {
    // The defaults replace undefined too. They are spread after the row's properties, since an
    // undefined source given there would otherwise wipe out the default.
    const { veskSourceType = 'local', searchResultSource = 'local_cache' } = event.rowProperties;
    // Kept out of the shared description, as only a hover tells it.
    const { rightRailOpened: _, ...rowProperties } = event.rowProperties;
    return {
      ...describeLocal(event),
      typeaheadResultType: event.typeaheadResultType,
      resultUuid: event.row.uuid,
      ...rowProperties,
      veskSourceType,
      searchResultSource,
    };
  };

  // No stack means that the adding failed: the event then carries `isSuccess: false` and nothing
  // about a stack.
  const describeStack = (stack: Stack | undefined): Properties => ({
    isSuccess: stack !== undefined,
    // Last, since a stack may be pinned and a row never is.
    ...(stack && stackAnalyticsProperties(stack)),
  });

  return {
    logSearchResultOpen(event: OpenEvent<ReportedResult> & Categorized): void {
      // The positions are taken out because a row in a category must not tell them under their
      // usual names. With positions 2 and 0, a categorized row tells `displayedPosition` 0, any
      // other row both numbers.
      const { resultPosition, resultPositionNoCta, ...properties } = describeFound(event);
      report(events.resultLaunchEvent, {
        ...properties,
        isPinned: false,
        latency: event.row.latency,
        resultUpdatedAtMs: event.row.updatedAtMs ?? undefined,
        rightRailOpened: event.rightRailOpened,
        launchMethod: event.launchMethod,
        ...(event.categorizedResult
          ? {
              displayedPosition: resultPositionNoCta ?? resultPosition,
              actionSurfaceComponent: 'serp_categories',
            }
          : { resultPosition, resultPositionNoCta }),
      });
    },
    // Unlike an opening, a showing keeps both positions for categorized rows too. The time comes
    // from the provider's update, with 0 counted as unknown, and a missing score is told as 0.
    logSearchResultShown(event: RowEvent<ReportedResult> & Categorized): void {
      reportShown(event, {
        ...describeFound(event),
        title: titleForEvents(event.row),
        rightRailOpened: false,
        resultUpdatedAtMs: event.row.providerUpdateAtMs || undefined,
        sourceScore: event.row.score ?? 0,
      });
    },
    logRecommendationOpen: openRecommendation,
    logNativeRecommendationOpen: openRecommendation,
    logRecommendationShown: showRecommendation,
    logNativeRecommendationShown: showRecommendation,
    logDraftWithSourceOpen: openRecommendation,
    logDraftWithSourceShown: showRecommendation,
    logDraftFromTemplateOpen: openDraftPreset,
    logDraftFromToneOpen: openDraftPreset,

    logAskSuggestionOpen(event: OpenEvent<ReportedSuggestion>): void {
      // The filters of the search are not told for a suggested question.
      const { activeFilters: _, ...properties } = describeOpening(event);
      report(events.resultLaunchEvent, {
        ...properties,
        title: event.row.text,
        veskSearchResultType: 'other',
        predictionId: event.row.predictionId,
        assistRequestId: event.row.assistRequestId,
      });
    },
    // Sends two events: the opening with the ids of the search, then a click on "new stack" by the
    // plain reporter, without them.
    logOrganizeUserQueryOpen(event: OpenEvent<TypedQuery>): void {
      report(events.resultLaunchEvent, { ...describeOpening(event), title: event.row.query });
      void reporters.reportQepEvent(
        events.newStackClickEvent({ actionSurfaceComponent: 'omnibox', featureLine: 'stacks' }),
      );
    },

    logTypeaheadResultCopy(event: TypeaheadRowEvent): void {
      const properties = describeTypeaheadRow(event);
      // The rank is the position among all rows, offers to search included, and undefined if the
      // row isn't among the results.
      report(events.resultCopyEvent, { ...properties, resultRank: properties.resultPosition });
    },
    logTypeaheadResultHover(event: TypeaheadRowEvent): void {
      // Read from the row's properties, where the omnibox sets it, and put back after
      // `describeTypeaheadRow` has left it out.
      const { rightRailOpened } = event.rowProperties;
      report(events.resultHoverEvent, { ...describeTypeaheadRow(event), rightRailOpened });
    },
    logSearchResultSummarized_Typeahead(event: TypeaheadRowEvent): void {
      // Asking for a summary counts as submitting a question, hence the event. The surface is
      // added here because the description of a typeahead row lacks it.
      report(events.submitQuestionClickEvent, {
        ...describeTypeaheadRow(event),
        veskActionSurface: event.veskActionSurface,
      });
    },
    // The stack is described last, so its own pinned state can replace the false of the row. Call
    // it without a stack to report a failure.
    logSearchResultAddedToStack_Typeahead(event: TypeaheadRowEvent & { stack?: Stack }): void {
      report(events.searchToStackAddEvent, {
        ...describeTypeaheadRow(event),
        ...describeStack(event.stack),
      });
    },

    // The counterpart of the typeahead copy for found results; it tells the score and source of
    // the search but no `resultRank`.
    logSearchResultCopy(event: RowEvent<ReportedResult>): void {
      report(events.resultCopyEvent, { ...describeFound(event), isPinned: false });
    },
    logSearchResultSummarized_SERP(event: RowEvent<ReportedResult>): void {
      report(events.submitQuestionClickEvent, { ...describeFound(event), isPinned: false });
    },
    logSearchResultAddedToStack_SERP(event: RowEvent<ReportedResult> & { stack?: Stack }): void {
      // `isPinned` has to stand between the two descriptions: it fills in for a failed adding and
      // gives way to what the stack says.
      report(events.searchToStackAddEvent, {
        ...describeFound(event),
        isPinned: false,
        ...describeStack(event.stack),
      });
    },
  };
}

type ReportedSuggestion = OfferedSuggestion & {
  predictionId?: string | undefined;
  assistRequestId?: string | undefined;
};
