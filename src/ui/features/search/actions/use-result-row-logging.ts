import { type RefObject, useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { getp } from '#mesh/services.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { submissionTime, useResultImpressionMetrics } from '#ui/features/omnibox/entry.ts';
import { describeFilters, useSearchResultEvents } from '#ui/features/results/entry.ts';
import { type PageResult, sourceOf } from '../driver/page-result.ts';
import { previewOpenEvent } from '../search-page-events.ts';

/** The chat in which the query is answered. */
export interface AnswerChatIds {
  assistRequestId: string | undefined;
  /** The conversation's id in the cloud. */
  conversationId: string | undefined;
  /** The conversation's id on this machine. */
  chatSessionId: string;
}

export interface RowLoggingContext {
  query: string;
  filters: readonly SearchFilter[];
  /** All results that are shown, in order. */
  results: readonly PageResult[];
  /** When the query was sent off, by `submissionTime`. */
  querySubmissionTimestamp?: number | undefined;
  /** Empty without an answer. Read when something happens: the ids arrive while the rows are shown. */
  answerChatRef: RefObject<AnswerChatIds | null>;
}

const metrics = createMetrics('search-results');

/** Tells what users do with the page's rows. */
export function useSearchResultRowLogging(page: RowLoggingContext) {
  const { query, filters, results, querySubmissionTimestamp = 0, answerChatRef } = page;
  const events = useSearchResultEvents({ isTypeahead: false });
  const { logResultShown, logResultLaunched } = useResultImpressionMetrics();
  const { searchSessionManager, reportSessionAwareQepEvent } = useAnalytics();
  return useMemo(() => {
    const describeAlone = (row: PageResult) => {
      return { row, query, filters, results, featureLine: 'search' };
    };
    const describe = (row: PageResult) => ({ ...describeAlone(row), ...answerChatRef.current });
    const count = (name: string, result: PageResult) => {
      const position = results.findIndex(({ uuid }) => uuid === result.uuid);
      metrics.recordCountRemote(name, 1, { position, source: sourceOf(result) });
    };
    return {
      logSearchResultOpen(result: PageResult, launchMethod: 'click' | 'enter') {
        events.logSearchResultOpen({ ...describe(result), rightRailOpened: false, launchMethod });
        count('launch', result);
        logResultLaunched(result);
      },
      /** To be called beside `logSearchResultOpen` for what could have been looked at here. */
      logPreviewOpen(result: PageResult) {
        const { fileTypeInfo, ocrResult, transcriptHighlights, searchRequestId } = result;
        reportSessionAwareQepEvent(['search-attempt'], (ids) =>
          previewOpenEvent({
            fileTypeCategory: fileTypeInfo?.id,
            activeFilters: describeFilters(filters),
            hasOcrText: Boolean(ocrResult?.ocrText),
            transcriptHighlightsCount: transcriptHighlights?.segments.length ?? 0,
            multimediaGridView: false,
            queryString: query,
            searchRequestId,
            ...ids,
          }),
        );
      },
      /** @param isCategorized the row stands in a section for its kind. */
      logSearchResultShown(result: PageResult, isCategorized = false) {
        void searchSessionManager.extendOrCreateSession('scroll_serp', undefined, { query });
        const time = querySubmissionTimestamp;
        events.logSearchResultShown({
          ...describe(result),
          timeToCompletionMs: time > 0 ? submissionTime() - time : undefined,
          actionSurfaceComponent: isCategorized ? 'serp_categories' : 'result_row',
          categorizedResult: isCategorized,
        });
        count('impression', result);
        logResultShown(result);
      },
      logSearchResultCopy: (result: PageResult) => events.logSearchResultCopy(describe(result)),
      logAddToStack(result: PageResult, stack: Stack) {
        events.logSearchResultAddedToStack_SERP({ ...describe(result), stack });
        void getp('feedback').publishEvent('vesk_stack_item_add', {}, true);
      },
      /** Told without the answer's ids: the summary begins a chat of its own. */
      logSummarize: (result: PageResult) =>
        events.logSearchResultSummarized_SERP(describeAlone(result)),
    };
  }, [
    events,
    logResultShown,
    logResultLaunched,
    searchSessionManager,
    reportSessionAwareQepEvent,
    query,
    filters,
    results,
    querySubmissionTimestamp,
    answerChatRef,
  ]);
}
