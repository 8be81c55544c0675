/*
 * Shows what was found for the search that the address names, as rows or as a grid of media, with
 * answers above where they fit. Data goes in a circle: the address starts the search through
 * useSearchOfAddress, the results come back through the search context, and a changed filter goes
 * to a new address by goToSearch, which starts the next search. Sorting happens here, on the
 * results already at hand, and needs no new address. Two sources stand side by side: params tell
 * what the address asks for, context tells what the search holds.
 */
import { useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { contentTypeToFilter } from '#typeahead/search-filters/filter-options.ts';
import { buildSearchPageUrl } from '#typeahead/search-filters/search-page-url.ts';
import { Text } from '#ui/design/text/text.tsx';
import { getUpdateTime, isMediaGridView, layoutOf } from '#ui/features/results/entry.ts';
import { useScrollReturn } from '#ui/features/stacks/entry.ts';
import { ConnectionSyncBanner } from '#ui/features/sync-banner/entry.ts';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { addFeedbackParams } from '#ui/shell/feedback/feedback-parameters.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
import { useResultHandlers } from '../actions/use-result-handlers.ts';
import type { AnswerChatIds } from '../actions/use-result-row-logging.ts';
import { SerpAnswers } from '../answers/serp-answers.tsx';
import type { PageResult } from '../driver/page-result.ts';
import { useSearchContext } from '../driver/use-search-context.ts';
import type { SortOption } from '../filters/search-filter-bar.tsx';
import { QueryNotes } from '../header/query-notes.tsx';
import { SearchFiltersHeader } from '../header/search-filters-header.tsx';
import { SearchResultSectionHeader } from '../list/result-list-section.tsx';
import { SearchResults } from '../list/search-results.tsx';
import { MediaGrid, MediaStrip } from '../media/media-section.tsx';
import { SearchFailure } from '../messages/search-failure.tsx';
import { MediaDialog } from '../preview/media-dialog.tsx';
import { isVideoResult } from '../scrubber/use-scrubber-thumbs.ts';
import { ResultsShoppingCart } from '../selection/results-shopping-cart.tsx';
import { useSelectedUuids } from '../selection/selected-search-results.ts';
import { ImageDrop } from './image-drop.tsx';
import * as styles from './search-results-page.css.ts';
import { useCurrentUserNames } from './use-current-user-names.ts';
import { useFocusReturn } from './use-focus-return.ts';
import { isImageSearch, useGoToSearch, useSearchAddress } from './use-search-address.ts';
import { useSearchOfAddress } from './use-search-of-address.ts';
import { useSortOption } from './use-sort-option.ts';

/** By then the slowest source has answered, and the list is as long as it was. */
const returnTimeMs = searchConfig.upstreamSearchTimeout + 1000;

/** Everything that was found for a query. */
export function SearchResultsPage() {
  const { t } = useTranslation();
  // Many rows may come at once: the page stays at hand while they are drawn.
  const context = useDeferredValue(useSearchContext());
  const { query, filters, handleSearch, logTTFR } = context;
  // These follow the address at once, while the deferred context may lag behind. New addresses are
  // therefore built from params, not from the query and filters of the context.
  const { params, navigation } = useSearchAddress();
  const goToSearch = useGoToSearch();
  const currentUserNames = useCurrentUserNames();
  const navigate = useNavigate();
  // Keeps its identity, yet runs the search of the latest render. It passes neither prefetched
  // results nor a submission time, so a retry isn't taken for a newly sent query.
  const searchAgain = useSearchOfAddress(handleSearch);
  useWindowTitle(params.query);
  const [sortOption, setSortOption] = useSortOption();
  // State instead of a ref: the render that follows once the element is there hands it to the two
  // hooks below, which get null at first.
  const [list, setList] = useState<HTMLElement | null>(null);
  useScrollReturn(list?.closest('main') ?? null, returnTimeMs);
  useFocusReturn(list, returnTimeMs);
  // Without the memo, sorting by time would make a new array on each render, even when nothing was
  // found or reordered.
  const results = useMemo(
    () => sortResults(context.results, sortOption),
    [context.results, sortOption],
  );
  // The arrow returns what addFeedbackParams gives back, so React takes it as the cleanup. Braces
  // without a return would lose it.
  useEffect(
    () => addFeedbackParams({ query, filters: filters.map(({ id }) => id) }),
    [query, filters],
  );
  const hasResults = results.length > 0;
  // What this computer has found is read meanwhile, and stays until the user asks for more.
  const hasNothing = context.error !== null && !('status' in context.error) && !hasResults;
  // Waits only when the error has no status and no rows are there. An error with status 500, or
  // one without a status beside 3 results, passes undefined.
  useWhenCloudIsBack(hasNothing ? searchAgain : undefined);
  // Depends on whether there are results, not on how many: growing from 1 to 20 rows doesn't log
  // again.
  useEffect(() => {
    if (hasResults) logTTFR();
  }, [hasResults, logTTFR]);

  // Shared by the handlers and SerpAnswers. Being a ref, it can change without drawing the page
  // anew.
  const answerChatRef = useRef<AnswerChatIds>(null);
  const handlers = useResultHandlers({
    query,
    filters,
    results,
    querySubmissionTimestamp: navigation.querySubmissionTimestamp,
    answerChatRef,
    onPersonFilter: useCallback(
      (person: SearchFilter) => {
        // A new person takes the place of the one before, other filters stay: an image filter and
        // person A become the image filter and person B.
        const others = params.filters.filter(({ type }) => type !== 'person');
        goToSearch(params.query, [...others, person], params.searchOptions);
      },
      [goToSearch, params],
    ),
  });

  // The flag is read before the window is checked, so that the hook runs on every render. In the
  // launcher window the flag doesn't remove the answers.
  const hasNoAnswers =
    useFeatureEnabled('vesk_2026_03_28_remove_answers_serp') && !isLauncherWindow;
  const isSuppressed = params.suppressAnswerCard || hasNoAnswers;
  // With the flag off, a handed-over picture counts for nothing here, just as useSearchOfAddress
  // then leaves it out of the search.
  const isByImage =
    useFeatureEnabled('vesk_2026_04_14_image_similarity_search') && isImageSearch(navigation);
  // Whoever filters or shows a picture looks for a thing, not for an answer.
  const isForThings = filters.length > 0 || isByImage;
  // Loading isn't asked for, so answers can stand there before the first row. One filter is enough
  // to take them away, together with the heading that parts them from the results.
  const hasAnswer = query !== '' && !isForThings && !context.error && !isSuppressed;
  // Judged by the filters of the context, so the layout doesn't change ahead of the results. Even
  // then the grid needs at least one result: SearchResults takes over for loading, failure and an
  // empty list.
  const isMedia = isMediaGridView(filters);
  // Films would be missing from all pictures, which the same section leads to.
  const pictures = context.blockRankedResults.filter((result) => !isVideoResult(result));
  const hasSelection = useSelectedUuids().size > 0;
  // Only the list and the media get the corrected words. Answers, handlers and the selection cart
  // keep the query as it was searched for.
  const shownQuery = context.annotations?.correctedQuery ?? query;
  const media = {
    query: shownQuery,
    activeFilters: filters,
    // The handler is optional: without it, a shown picture is passed over silently.
    onShownResult: (result: PageResult) => handlers.onShown?.(result),
  };

  // Held back while loading. It is placed twice below, but the sort option lets only one place
  // show it: above the list for the most recent, beneath it for the most relevant.
  const cutOffNote = !context.loading && context.isCutOff && (
    <Text color="subtle" className={styles.note}>
      {t('search_results_cut_off', { number: searchConfig.maxResultsToDisplay })}
    </Text>
  );

  return (
    <ComposeAnalyticsContextProvider>
      <ImageDrop query={params.query}>
        <SearchFiltersHeader
          params={params}
          context={context}
          goToSearch={goToSearch}
          sortOption={sortOption}
          onSortOptionChange={setSortOption}
        />
        <div ref={setList} className={styles.results}>
          <QueryNotes
            params={params}
            context={context}
            goToSearch={goToSearch}
            adoptQuery={(adopted) =>
              void navigate(buildSearchPageUrl(adopted, params.filters, params.searchOptions), {
                replace: true,
                state: { ...navigation, isSearched: true },
              })
            }
          />
          {isByImage && navigation.imageFileName && (
            <Text color="subtle" className={styles.note}>
              {t('image_similarity_results_description', { fileName: navigation.imageFileName })}
            </Text>
          )}
          {hasAnswer && (
            <>
              <SerpAnswers
                query={query}
                chatRef={answerChatRef}
                onFilter={(filter) => goToSearch(params.query, [filter], params.searchOptions)}
              />
              <SearchResultSectionHeader label={t('search_results_title')} />
            </>
          )}
          {/* The latest of the best aren't the latest of all, which nobody may read only below them. */}
          {sortOption === 'most_recent' && cutOffNote}
          {isMedia && results.length > 0 ? (
            <>
              {context.error && (
                <SearchFailure error={context.error} results={results} onRetry={searchAgain} />
              )}
              <MediaGrid {...media} results={results} />
            </>
          ) : (
            <SearchResults
              results={results}
              handlers={handlers}
              query={shownQuery}
              loading={context.loading}
              error={context.error}
              activeFilters={filters}
              isFiltered={filters.length + context.postFilters.length > 0}
              currentUserNames={currentUserNames}
              insertion={
                pictures.length > 0 && (
                  <MediaStrip
                    {...media}
                    results={pictures}
                    onViewAll={() =>
                      goToSearch(
                        params.query,
                        [...params.filters, imageFilter()],
                        params.searchOptions,
                      )
                    }
                  />
                )
              }
              resetAllFilters={() => {
                // Post filters live in the context, not in the address, so going to another
                // address isn't what clears them.
                context.updatePostFilters([]);
                // Without filters in the address, going there would only repeat the same search.
                // The search options are dropped too, as none are passed on.
                if (filters.length > 0) goToSearch(params.query);
              }}
              onResubmitSearch={searchAgain}
            />
          )}
          {sortOption === 'most_relevant' && cutOffNote}
        </div>
        {!isMedia && !hasSelection && <ConnectionSyncBanner surface="serp" />}
        <ResultsShoppingCart searchTerm={query} />
        <MediaDialog
          onLaunch={(result) => handlers.onLaunch(result, 'click')}
          onSummarize={handlers.onSummarize}
        />
      </ImageDrop>
    </ComposeAnalyticsContextProvider>
  );
}

/**
 * Added to the filters of the address when the user wants to see all pictures, so those already
 * chosen still apply.
 */
function imageFilter(): SearchFilter {
  return contentTypeToFilter({ key: 'image', label: 'image_content_type' });
}

/**
 * Leaves the given array untouched, since it belongs to the context. Equal times keep their order
 * of relevance: 100, 300, 300 becomes 300, 300, 100, with the two 300s as they came.
 */
function sortResults(results: readonly PageResult[], option: SortOption): readonly PageResult[] {
  if (option === 'most_relevant') return results;
  // Latest first. Results without a time count as 0 and so come after those with one; an undefined
  // time would turn the difference into NaN and spoil the order.
  return results.toSorted((a, b) => shownTime(b) - shownTime(a));
}

/**
 * Rows of messages and mails tell when they were sent, those of meetings when they take place: in another
 * order, that would read like a mistake.
 */
function shownTime(result: PageResult): number {
  const { subtitle } = layoutOf(result);
  // The layout decides, not the mere presence of a time. A row that shows a start of 5000 sorts by
  // 5000, even if it was updated at 9000. If a row has both parts, the sending time goes first.
  const ownTime =
    (subtitle.includes('timeAndDate') && result.providerCreatedAtMs) ||
    (subtitle.includes('startTime') && result.startTime);
  // ownTime may be false, which `??` would let through. With `||`, false, 0 and a missing time all
  // fall back to the update time, then to 0.
  return ownTime || getUpdateTime(result) || 0;
}
