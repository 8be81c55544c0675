/*
 * Joins the search field, the filter bar and the address. Query, filters and search options come
 * from the address, and changing them goes through goToSearch; post filters live in the context
 * and the sort order with the parent, so changing those doesn't go through the address here.
 * usePageFilters keeps the chosen filters in between and calls changeFilters with each new list.
 */
import { useCallback } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { SearchPageParams } from '#typeahead/search-filters/search-page-url.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { OmniboxDictation } from '#ui/features/dictation/entry.ts';
import { ImageSearchControls } from '#ui/features/image-search/entry.ts';
import { PageOmnibox } from '#ui/features/omnibox/entry.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import type { SearchContext } from '../driver/use-search-context.ts';
import { SearchFilterBar, type SortOption } from '../filters/search-filter-bar.tsx';
import { type FilterChangeOptions, usePageFilters } from '../filters/use-page-filters.ts';
import type { SearchHandler } from '../page/use-search-address.ts';
import * as styles from './header.css.ts';

export interface SearchFiltersHeaderProps {
  /** What the address says. */
  params: SearchPageParams;
  context: SearchContext;
  goToSearch: SearchHandler;
  sortOption: SortOption;
  onSortOptionChange: (option: SortOption) => void;
}

/**
 * One array for all renders: usePageFilters has the detected filters among its memo's
 * dependencies, and a fresh empty array would rebuild its result each time.
 */
const noFilters: never[] = [];

/** The query and what it is narrowed to. */
export function SearchFiltersHeader({
  params,
  context,
  goToSearch,
  sortOption,
  onSortOptionChange,
}: SearchFiltersHeaderProps) {
  const { t } = useTranslation();
  const { query, filters, searchOptions } = params;
  const { annotations, updatePostFilters } = context;
  // Kept stable for the same memo, which also depends on onChange.
  const changeFilters = useCallback(
    (next: readonly SearchFilter[], options: FilterChangeOptions) => {
      const { disableNlpQueryUnderstanding, shouldClearMatchType } = options;
      // The order of the spreads matters, as later ones win. A flag that isn't set adds nothing,
      // so the address keeps its present value: a search that already ignores filters in its words
      // goes on doing so. multimediaSearchMode is set to undefined explicitly, because leaving it
      // out would keep the old one.
      goToSearch(query, next, {
        ...searchOptions,
        ...(disableNlpQueryUnderstanding && { disableNlpQueryUnderstanding }),
        ...(shouldClearMatchType && { multimediaSearchMode: undefined }),
      });
    },
    [goToSearch, query, searchOptions],
  );
  // Until annotations arrive there are no detected filters, and the content type shown is the one
  // the user has chosen, if any.
  const pageFilters = usePageFilters({
    query,
    activeFilters: filters,
    detectedFilters: annotations?.detectedFilters ?? noFilters,
    onChange: changeFilters,
  });

  return (
    <header className={isLauncherWindow ? styles.launcherHeader : styles.header}>
      {/* The launcher has its own above every page. */}
      {!isLauncherWindow && (
        <>
          <h1 className={visuallyHidden}>{t('search')}</h1>
          <PageOmnibox
            look="quiet"
            microphone={(omnibox) => (
              <>
                <ImageSearchControls omnibox={omnibox} />
                <OmniboxDictation isCompact omnibox={omnibox} />
              </>
            )}
          />
        </>
      )}
      <SearchFilterBar
        pageFilters={pageFilters}
        postFilters={context.postFilters}
        onPostFilterChange={updatePostFilters}
        browserHistoryConnectors={context.browserHistoryConnectors}
        shouldShowVerifiedFilter={context.shouldShowVerifiedFilter}
        sortOption={sortOption}
        onSortOptionChange={onSortOptionChange}
        matchType={searchOptions.multimediaSearchMode ?? 'All'}
        onMatchTypeChange={(multimediaSearchMode) =>
          goToSearch(query, filters, { ...searchOptions, multimediaSearchMode })
        }
        clearFilters={() => {
          // Post filters and sort order are reset directly, as they are not part of what clearAll
          // changes.
          updatePostFilters([]);
          onSortOptionChange('most_relevant');
          // clearAll goes to a new search, which is needless when no filter is chosen. The check
          // uses the filters as shown, so a choice counts even before the address has followed.
          if (pageFilters.filters.length > 0) pageFilters.clearAll();
        }}
      />
    </header>
  );
}
