import {
  Fragment,
  type ReactNode,
  startTransition,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { PageResult } from '../driver/page-result.ts';
import { groupSimilarResults, isGroup } from '../grouping/group-similar-results.ts';
import { SimilarResultsGroup } from '../grouping/similar-results-group.tsx';
import { LoadingResults } from '../messages/loading-results.tsx';
import { NoSearchResults } from '../messages/no-search-results.tsx';
import { SearchFailure } from '../messages/search-failure.tsx';
import { SelectableResult } from '../selection/selectable-result.tsx';
import { PageResultRow } from './page-result-row.tsx';
import type { ResultHandlers } from './result-handlers.ts';
import { ResultListSection } from './result-list-section.tsx';

export interface SearchResultsProps {
  query: string;
  results: readonly PageResult[];
  loading: boolean;
  error: Error | null;
  handlers: ResultHandlers;
  activeFilters?: readonly SearchFilter[];
  /** Whether any filter is on, also one that only hides what was found. */
  isFiltered: boolean;
  /** Stands among the rows, below the best ones. */
  insertion?: ReactNode;
  /** How the user is called: direct messages name only the others. */
  currentUserNames?: readonly string[];
  resetAllFilters: () => void;
  onResubmitSearch: () => void;
}

const rowsBeforeInsertion = 3;

/** So many rows appear one after the other, this many milliseconds apart. */
const staggered = { rows: 10, ms: 83 };

/** The rows of a search, and what stands in their place while there are none. */
export function SearchResults({
  query,
  results,
  loading,
  error,
  handlers,
  activeFilters = [],
  isFiltered,
  insertion,
  currentUserNames,
  resetAllFilters,
  onResubmitSearch,
}: SearchResultsProps) {
  // Conversations are read as a whole, so they show at once.
  const isMessagesMode = activeFilters.some(({ id }) => id === 'slack' || id === 'messages');
  const { visibleCount, sentinelRef } = useGrowingCount(results.length, !isMessagesMode);
  const isGrouped = useFeatureEnabled('vesk_2026_03_18_group_similar_results');
  const grouped = useMemo(
    () => (isGrouped ? groupSimilarResults(results) : results),
    [results, isGrouped],
  );

  if (loading && (results.length === 0 || isMessagesMode)) {
    return <LoadingResults count={8} staggerMs={staggered.ms} />;
  }
  if (!loading && !error && results.length === 0) {
    return <NoSearchResults isFiltered={isFiltered} resetAllFilters={resetAllFilters} />;
  }
  const visible = isMessagesMode ? grouped : grouped.slice(0, visibleCount);
  return (
    <>
      {error && <SearchFailure error={error} results={results} onRetry={onResubmitSearch} />}
      {visible.length > 0 && (
        <ResultListSection count={results.length}>
          {visible.map((item, index) => {
            const result = isGroup(item) ? item.primary : item;
            const rowProps = {
              query,
              handlers,
              activeFilters,
              currentUserNames,
              delayMs: index < staggered.rows ? index * staggered.ms : 0,
            };
            return (
              <Fragment key={result.uuid}>
                {index === rowsBeforeInsertion && insertion}
                {isGroup(item) ? (
                  <SimilarResultsGroup {...rowProps} group={item} />
                ) : (
                  <SelectableResult place="margin" result={item} activeFilters={activeFilters}>
                    <PageResultRow {...rowProps} result={item} />
                  </SelectableResult>
                )}
              </Fragment>
            );
          })}
        </ResultListSection>
      )}
      {visible.length < grouped.length && <div ref={sentinelRef} style={{ height: 1 }} />}
      {loading && <LoadingResults count={3} />}
    </>
  );
}

/** More rows are drawn as their end comes near. */
function useGrowingCount(resultCount: number, isNeeded: boolean) {
  const { initialResultsToDisplay, loadMoreResultsToAdd, maxResultsToDisplay } = searchConfig;
  const [visibleCount, setVisibleCount] = useState<number>(initialResultsToDisplay);
  const sentinelRef = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the mark moves with the rows; one that stays in range has to tell it again
  useEffect(() => {
    const sentinel = sentinelRef.current;
    if (!sentinel || !isNeeded) return;
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        // The scrolling goes on while they are drawn.
        startTransition(() =>
          setVisibleCount((count) => Math.min(count + loadMoreResultsToAdd, maxResultsToDisplay)),
        );
      },
      // Margins of the window don't count in a page that scrolls within it.
      { scrollMargin: '1000px' },
    );
    observer.observe(sentinel);
    return () => observer.disconnect();
  }, [isNeeded, resultCount, visibleCount, loadMoreResultsToAdd, maxResultsToDisplay]);
  return { visibleCount, sentinelRef };
}
