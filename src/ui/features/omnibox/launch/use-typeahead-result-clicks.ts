import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { holdDoubleClick } from '#ui/design/element/hold-double-click.ts';
import { endReasonOf } from '../analytics/end-reasons.ts';
import {
  countRowAt,
  useResultImpressionMetrics,
} from '../analytics/use-result-impression-metrics.ts';
import { kindOf } from '../kinds/row-kinds.ts';
import type { LaunchTrigger, OmniboxResult } from '../rows/omnibox-result.ts';
import type { Typeahead } from '../search/use-typeahead.ts';
import type { OmniboxSurface } from '../surface.ts';

export interface TypeaheadResultClicksOptions {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  /** Reports what new users take of what they are offered. */
  reportTaken: (result: OmniboxResult) => void;
  onRequestClose: (() => void) | undefined;
}

/** What becomes of the list when a row of it is opened, and what is noted of rows that come into view. */
export function useTypeaheadResultClicks({
  typeahead: { search, setText, setIsOpen, analytics },
  surface: { isStartPage },
  reportTaken,
  onRequestClose,
}: TypeaheadResultClicksOptions) {
  const { searchAttemptSessionManager, searchSessionManager } = useAnalytics();
  const impressions = useResultImpressionMetrics();

  const launchResultItem = useCallback(
    (result: OmniboxResult, trigger: LaunchTrigger) => {
      // Before the list changes with what is opened.
      countRowAt('launch', result.scoredResult, search.getState().rows);
      void result.launchResult?.(trigger);
      impressions.logTypeaheadResultLaunched(result.scoredResult);
      reportTaken(result);
      if (result.keepTypeaheadOpen) return;
      if (trigger === 'click') holdDoubleClick();
      setIsOpen(false);
      const reason = endReasonOf(kindOf(result).ending);
      if (reason) void searchAttemptSessionManager.endSession(reason);
      if (isStartPage) setText('');
      onRequestClose?.();
    },
    [
      search,
      impressions,
      reportTaken,
      setIsOpen,
      searchAttemptSessionManager,
      isStartPage,
      setText,
      onRequestClose,
    ],
  );

  const onTypeaheadResultView = useCallback(
    (row: TypeaheadResult) => {
      const { text, rows } = search.getState();
      impressions.logTypeaheadResultShown(row);
      countRowAt('impression', row, rows);
      analytics.qepLogResultShown(row);
      // Whoever goes through the rows is still searching.
      if (document.visibilityState !== 'visible') return;
      void searchSessionManager.extendOrCreateSession('scroll_typeahead', undefined, {
        query: text,
      });
    },
    [search, impressions, analytics, searchSessionManager],
  );
  return { launchResultItem, onTypeaheadResultView };
}
