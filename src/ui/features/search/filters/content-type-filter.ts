/*
 * Builds the list of content types for a menu, with "any" in front, and marks the one that is the
 * current filter.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import {
  contentTypeOptions,
  contentTypeToFilter,
} from '#typeahead/search-filters/filter-options.ts';
import type { Choice } from './choice-chip.tsx';
import type { PageFilters } from './use-page-filters.ts';

/** The kinds of content to choose from, after "any". */
export function useContentTypeChoices({
  contentType,
  selectContentType,
}: Pick<PageFilters, 'contentType' | 'selectContentType'>): Choice[] {
  const { t } = useTranslation();
  return [
    {
      key: 'file_type_any',
      title: t('file_type_filter_any_option'),
      selected: !contentType,
      // Called without an argument, this stands for no content type.
      onClick: () => selectContentType(),
    },
    ...contentTypeOptions.map((option) => ({
      key: option.key,
      title: t(option.label),
      selected: contentType?.id === option.key,
      // The option is turned into a filter only on click; until then its key is enough to compare
      // with the id of the current filter.
      onClick: () => selectContentType(contentTypeToFilter(option)),
    })),
  ];
}
