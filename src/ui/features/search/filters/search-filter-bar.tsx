/*
 * Lays out the filters of the search page and passes each change to the callbacks it was given,
 * keeping no state of its own. On a wide screen content types are tabs and the other filters are
 * separate chips. On a small one the content type becomes a chip, and apps, channels, times,
 * people and sorting fold into one menu. Choices for sorting and apps are made once and serve both
 * layouts. Opening a filter menu is reported to analytics under a name for that menu.
 */
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { ConnectorRecord } from '#api/records/connection.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { MultimediaSearchMode } from '#services/hvk-api/contract.ts';
import { idsWithChannels } from '#typeahead/search-filters/channel-filters.ts';
import {
  contentTypeOptions,
  contentTypeToFilter,
} from '#typeahead/search-filters/filter-options.ts';
import { useIsSmallScreen } from '#ui/design/breakpoints/media-queries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { filterDropdownOpenEvent } from '../search-page-events.ts';
import { ChannelFilterChip } from './channel-filter.tsx';
import { ChoiceChip } from './choice-chip.tsx';
import { ConnectorFilterChip } from './connector-filter.tsx';
import { useConnectorFilterOptions } from './connector-filter-options.ts';
import { ContentTypeFilterChip } from './content-type-filter.tsx';
import { FilterChip } from './filter-chip.tsx';
import * as styles from './filters.css.ts';
import { FoldedFilters } from './folded-filters.tsx';
import { LastUpdatedFilterChip } from './last-updated-filter.tsx';
import { PersonFilterChip } from './person-filter.tsx';
import type { PageFilters } from './use-page-filters.ts';

export type SortOption = 'most_relevant' | 'most_recent';

export interface SearchFilterBarProps {
  pageFilters: PageFilters;
  /** Filters that hide some of what is shown, without another search. */
  postFilters: readonly SearchFilter[];
  /**
   * Gets the whole new list, not just what was added or removed.
   */
  onPostFilterChange: (postFilters: readonly SearchFilter[]) => void;
  browserHistoryConnectors: readonly ConnectorRecord[];
  shouldShowVerifiedFilter: boolean;
  sortOption: SortOption;
  onSortOptionChange: (option: SortOption) => void;
  /** Whether pictures and films are found by their looks, their words or their names. */
  matchType: MultimediaSearchMode;
  onMatchTypeChange: (matchType: MultimediaSearchMode) => void;
  clearFilters: () => void;
}

/**
 * The tab for all content needs an id, though it stands for having no content type filter.
 */
const anyType = 'any';

/** What the results can be narrowed to: kinds of content as tabs, everything else as chips. */
export function SearchFilterBar(props: SearchFilterBarProps) {
  const { t } = useTranslation();
  const isNarrow = useIsSmallScreen();
  // The same chips serve both layouts; `isNarrow` tells them to bring the content type along, as
  // there are no tabs then.
  const chips = <FilterChips {...props} isNarrow={isNarrow} />;
  if (isNarrow) return <div className={styles.bar}>{chips}</div>;

  const { shownContentType, selectContentType } = props.pageFilters;
  const selectedTab = shownContentType ?? anyType;
  function selectTab(id: string) {
    // A tab stays where it is when it is pressed again.
    if (id === selectedTab) return;
    // Where no option has this id, as with the tab for all content, undefined is selected and the
    // content type is taken away.
    const option = contentTypeOptions.find(({ key }) => key === id);
    selectContentType(option && contentTypeToFilter(option));
  }
  return (
    <div className={styles.bar}>
      <Tabs selectedTab={selectedTab} onSelection={selectTab} className={styles.tabs}>
        <Tabs.Group
          aria-label={t('file_type_label')}
          variant="responsive"
          hasDivider={false}
          focusRingStyle="inset"
        >
          {/* What they choose from is the rest of the page, which is no panel of theirs. */}
          <Tabs.Tab id={anyType} aria-controls={undefined}>
            {t('all')}
          </Tabs.Tab>
          {contentTypeOptions.map(({ key, label }) => (
            <Tabs.Tab key={key} id={key} aria-controls={undefined}>
              {t(label)}
            </Tabs.Tab>
          ))}
        </Tabs.Group>
      </Tabs>
      {chips}
    </div>
  );
}

function FilterChips(props: SearchFilterBarProps & { isNarrow: boolean }) {
  const { pageFilters, postFilters, onPostFilterChange, clearFilters, isNarrow } = props;
  const { sortOption, matchType } = props;
  const { t } = useTranslation();
  const onOpen = useDropdownReport();
  // Called here rather than in a chip, so that the wide chip and the folded menu work from one set
  // of options.
  const options = useConnectorFilterOptions(props.browserHistoryConnectors, pageFilters.connectors);
  // The option is also the end of its text's key: "most_recent" is titled by
  // `sort_filter_most_recent`. A new option needs such a text.
  const sortChoices = (['most_relevant', 'most_recent'] as const).map((option) => ({
    key: option,
    title: t(`sort_filter_${option}`),
    selected: sortOption === option,
    onClick: () => props.onSortOptionChange(option),
  }));
  const matchChoices = matchTypes.map(([key, label]) => ({
    key,
    title: t(label),
    selected: matchType === key,
    onClick: () => props.onMatchTypeChange(key),
  }));
  // Whether the filter is on shows in the lengths. With "verified" on, toggling it leaves 0 others
  // out of 1, so the others are the new list. Toggling "ocr" instead leaves 1 out of 1, so it is
  // added after "verified". The list that was passed in is never changed in place.
  const togglePostFilter = (type: 'verified' | 'ocr') => {
    const others = postFilters.filter((filter) => filter.type !== type);
    const isOn = others.length < postFilters.length;
    onPostFilterChange(isOn ? others : [...others, { id: type, type, parameters: {} }]);
  };
  const hasPostFilter = (type: string) => postFilters.some((filter) => filter.type === type);
  // Decides whether the button for clearing is shown. A sort other than the first counts even with
  // no filter: 0 + 0 > 0 is false, but "most_recent" is enough. The match type isn't looked at.
  const isFiltered =
    pageFilters.filters.length + postFilters.length > 0 || sortOption !== 'most_relevant';
  // The choice of match type is offered for pictures and films alone; without a content type it is
  // hidden.
  const isOfMedia =
    pageFilters.contentType?.id === 'image' || pageFilters.contentType?.id === 'video';

  return (
    <div className={styles.chips}>
      {isFiltered && (
        <Button variant="borderless" size="small" className={styles.clear} onClick={clearFilters}>
          {t('clear_filters')}
        </Button>
      )}
      {isNarrow && (
        <ContentTypeFilterChip pageFilters={pageFilters} onOpen={() => onOpen('file_type')} />
      )}
      {isOfMedia && (
        <ChoiceChip
          aria-label={t('search_results_matches')}
          isSelected={matchType !== 'All'}
          choices={matchChoices}
        >
          {matchChoices.find(({ selected }) => selected)?.title}
        </ChoiceChip>
      )}
      {isNarrow ? (
        <FoldedFilters
          options={options}
          pageFilters={pageFilters}
          sortChoices={sortChoices}
          hasChannels={hasChannels(pageFilters.filters)}
          onOpen={() => onOpen('overflow')}
        />
      ) : (
        <>
          {/* It comes and goes with the apps, whose menu stays where it is while they are ticked. */}
          {hasChannels(pageFilters.filters) && (
            <ChannelFilterChip pageFilters={pageFilters} onOpen={() => onOpen('channel')} />
          )}
          <ConnectorFilterChip
            options={options}
            pageFilters={pageFilters}
            onOpen={() => onOpen('connector')}
          />
          <LastUpdatedFilterChip pageFilters={pageFilters} onOpen={() => onOpen('last_updated')} />
          <PersonFilterChip pageFilters={pageFilters} onOpen={() => onOpen('people')} />
          <ChoiceChip
            aria-label={t('filter_bar_sort_dropdown_label')}
            isSelected={sortOption !== 'most_relevant'}
            choices={sortChoices}
            onOpen={() => onOpen('sort')}
          >
            {sortChoices.find(({ selected }) => selected)?.title}
          </ChoiceChip>
        </>
      )}
      {(['verified', 'ocr'] as const).map((type) => {
        // The words in pictures are searched anyway: only an address brings this filter.
        const isOffered =
          hasPostFilter(type) || (type === 'verified' && props.shouldShowVerifiedFilter);
        // "ocr" is offered just while it is on, so pressing its chip takes away both the filter
        // and the chip. "verified" can stay on offer after it is turned off.
        return (
          isOffered && (
            <FilterChip
              key={type}
              isSelected={hasPostFilter(type)}
              withDropdownIcon={false}
              onClick={() => togglePostFilter(type)}
            >
              {t(`${type}_filter_text`)}
            </FilterChip>
          )
        );
      })}
    </div>
  );
}

/** Tells which menu the user has opened. */
function useDropdownReport() {
  // Returns a function that takes the name of the menu. The session's ids are spread last, so they
  // would win over a field of the same name.
  const { reportSessionAwareQepEvent } = useAnalytics();
  return (filterDropdown: string) =>
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      filterDropdownOpenEvent({ filterDropdown, featureLine: 'search', ...ids }),
    );
}

/**
 * Pairs of key and text, in the order in which they are offered. "All" is the resting value: with
 * it the chip isn't marked as selected.
 */
const matchTypes = [
  ['All', 'match_type_filter_all'],
  ['Visual', 'match_type_filter_visual'],
  ['Text', 'ocr_match_label'],
  ['Filename', 'match_type_filter_filename'],
] as const;

/** Channels can be chosen while the search is in nothing else; those that are chosen stay in sight. */
function hasChannels(filters: readonly SearchFilter[]): boolean {
  // Tested before the rule below, which a chosen channel could fail, and then its chip would
  // vanish while the filter still applied.
  if (filters.some(({ type }) => type === 'channel')) return true;
  // The length is checked because `every` is true of an empty list, which would offer channels
  // with no app chosen. A single filter whose id isn't in the set is enough to hide them.
  return filters.length > 0 && filters.every(({ id }) => idsWithChannels.has(id));
}
