/*
 * Offers the times by which results can be narrowed and turns the chosen one into a filter. One
 * hook builds both the choices and the label from the current filter, so the chip here and the
 * folded menu agree. A ready-made range is selected at once, while the custom one goes by way of a
 * dialog, whose answer is remembered and then selected.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { lastUpdatedRanges, timeRangeToFilter } from '#typeahead/search-filters/filter-options.ts';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { type DateRange, useCustomDateRange } from '#ui/features/results/entry.ts';
import { type Choice, ChoiceChip } from './choice-chip.tsx';
import { CustomDateRangeModal } from './custom-date-range-modal.tsx';
import { dayToText, endOfDay, startOfDay } from './days.ts';
import type { FilterOf, PageFilters } from './use-page-filters.ts';

export interface LastUpdatedFilterProps {
  pageFilters: Pick<PageFilters, 'lastUpdated' | 'selectLastUpdated'>;
}

export function LastUpdatedFilterChip({
  pageFilters,
  onOpen,
}: LastUpdatedFilterProps & { onOpen: () => void }) {
  const { t } = useTranslation();
  const { choices, label } = useLastUpdatedFilterOptions(pageFilters);
  return (
    <ChoiceChip
      aria-label={t('filter_bar_last_updated_dropdown_label')}
      isSelected={pageFilters.lastUpdated !== undefined}
      choices={choices}
      onOpen={onOpen}
    >
      {label}
    </ChoiceChip>
  );
}

/** The times to choose from, and what the chip says of the chosen one. */
export function useLastUpdatedFilterOptions({
  lastUpdated,
  selectLastUpdated,
}: LastUpdatedFilterProps['pageFilters']) {
  const { t } = useTranslation();
  const { customDateRange, handleCustomDateRangeChange } = useCustomDateRange();

  function askForRange() {
    // Both days belong to the range: the same day picked twice runs from its start to its end.
    const apply = (range: DateRange) => {
      hideModal();
      handleCustomDateRangeChange(range);
      const [start, end] = range;
      const title = t('last_updated_filter_custom');
      selectLastUpdated(
        timeRangeToFilter({ key: 'custom', title, start: startOfDay(start), end: endOfDay(end) }),
      );
    };
    // The filter in force goes before the remembered range, so the dialog opens on the days the
    // results are narrowed to now.
    const initialRange = rangeOf(lastUpdated) ?? customDateRange;
    showModal(
      <CustomDateRangeModal initialRange={initialRange} onApply={apply} onCancel={hideModal} />,
    );
  }

  const choices = lastUpdatedRanges().map((range): Choice => {
    const { key, title } = range;
    // Any date means having no filter: it is ticked while there is none, and choosing it selects
    // undefined.
    const isAny = key === 'any-date';
    const choose = () => selectLastUpdated(isAny ? undefined : timeRangeToFilter(range));
    return {
      key,
      title,
      selected: isAny ? !lastUpdated : lastUpdated?.id === key,
      onClick: key === 'custom' ? askForRange : choose,
    };
  });
  // The label is tried in this order: the two days of a custom range, the title of the choice
  // whose key is the filter's id, then the general title, which also serves when there is no
  // filter.
  const range = rangeOf(lastUpdated);
  const label = range
    ? t('custom_last_updated_filter_title', {
        labelStart: dayToText(range[0]),
        labelEnd: dayToText(range[1]),
      })
    : (lastUpdated && choices.find(({ key }) => key === lastUpdated.id)?.title) ||
      t('last_updated_filter_title');
  return { choices, label };
}

/** The days that were chosen by hand, of the filter itself: the dialog may have been left since. */
function rangeOf(filter: FilterOf<'lastUpdated'> | undefined): DateRange | undefined {
  const { start, end } = filter?.parameters ?? {};
  // Compared with undefined, since a bound of 0 is still a bound. Half a range counts as none.
  if (filter?.id !== 'custom' || start === undefined || end === undefined) return undefined;
  return [new Date(start), new Date(end)];
}
