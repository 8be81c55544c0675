/*
 * Shows the content type as a chip with a menu in which one type or "any" can be picked. It goes
 * by the type that is shown, given as a key, and reports a pick through selectContentType.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import {
  contentTypeOptions,
  contentTypeToFilter,
} from '#typeahead/search-filters/filter-options.ts';
import { ChoiceChip } from './choice-chip.tsx';
import type { PageFilters } from './use-page-filters.ts';

export interface ContentTypeFilterProps {
  pageFilters: Pick<PageFilters, 'shownContentType' | 'selectContentType'>;
  onOpen: () => void;
}

/** The kinds of content to choose from, where there is no room for tabs. */
export function ContentTypeFilterChip({
  pageFilters: { shownContentType, selectContentType },
  onOpen,
}: ContentTypeFilterProps) {
  const { t } = useTranslation();
  // A key that matches no option, or none at all, gives undefined: then "any" is marked, the chip
  // rests and its text is the general title.
  const shown = contentTypeOptions.find(({ key }) => key === shownContentType);
  const anyChoice = {
    key: 'file_type_any',
    title: t('file_type_filter_any_option'),
    selected: !shown,
    onClick: () => selectContentType(),
  };
  // Comparing the objects themselves works because the shown option was found in this same array.
  const choices = contentTypeOptions.map((option) => ({
    key: option.key,
    title: t(option.label),
    selected: option === shown,
    onClick: () => selectContentType(contentTypeToFilter(option)),
  }));
  return (
    <ChoiceChip
      aria-label={t('filter_bar_content_type_dropdown_label')}
      data-testid="content-type-filter-chip"
      isSelected={shown !== undefined}
      choices={[anyChoice, ...choices]}
      onOpen={onOpen}
    >
      {t(shown?.label ?? 'content_type_filter_title')}
    </ChoiceChip>
  );
}
