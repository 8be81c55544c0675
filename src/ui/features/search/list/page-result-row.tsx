import { memo } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import {
  isBrowserHistoryResult,
  isDesktopLocalFileResult,
  SearchResultRow,
  type SearchResultRowProps,
  verificationOf,
} from '#ui/features/results/entry.ts';
import { browserHistoryConnectorOf } from '../driver/browser-history-connector.ts';
import { type PageResult, sourceOf } from '../driver/page-result.ts';
import type { ResultHandlers } from './result-handlers.ts';

export interface PageResultRowProps
  extends Pick<
    SearchResultRowProps,
    'delayMs' | 'hasSimilarResults' | 'currentUserNames' | 'isPeeking'
  > {
  result: PageResult;
  query: string;
  handlers: ResultHandlers;
  activeFilters: readonly SearchFilter[];
}

/** The browser tells of its pages itself, or by way of an app that stands for it. */
function isFromBrowserHistory(result: PageResult): boolean {
  return (
    (sourceOf(result) === 'local_cache' && isBrowserHistoryResult(result)) ||
    browserHistoryConnectorOf(result) !== undefined
  );
}

/** A row of the page's list, with everything that the page can do with its result. */
export const PageResultRow = memo(function PageResultRow({
  result,
  handlers,
  ...others
}: PageResultRowProps) {
  // The row speaks of any found thing; this one is always its own.
  const withResult = (run: ((result: PageResult) => void) | undefined) =>
    run && (() => run(result));
  return (
    <SearchResultRow
      {...others}
      animate
      result={result}
      verification={verificationOf(result)}
      isFromBrowserHistory={isFromBrowserHistory(result)}
      onLaunch={(method) => handlers.onLaunch(result, method)}
      onShownResult={withResult(handlers.onShown)}
      onCopyResult={withResult(handlers.onCopy)}
      // A stack holds links that others can open as well.
      onAddToStack={
        isDesktopLocalFileResult(result) ? undefined : withResult(handlers.onAddToStack)
      }
      onSummarize={withResult(handlers.onSummarize)}
      onPreview={withResult(handlers.onPreview)}
      onClickPerson={handlers.onClickPerson}
    />
  );
});
