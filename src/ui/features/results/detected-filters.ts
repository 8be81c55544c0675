import { contentTypeOptions } from '#typeahead/search-filters/filter-options.ts';

/** What the search has understood of a query, such as "pdf from last week". */
export interface DetectedFilter {
  filterType: string;
  filterValue: string;
}

const fileType = 'nlp_filter_type_file_type';

export function hasNlpFilters(filters: readonly DetectedFilter[] = []): boolean {
  return filters.some(({ filterType }) => filterType !== 'nlp_filter_type_unknown');
}

/** Whether the query asks for this type of media, or for any when none is given. */
export function hasMediaTypeNlpFilter(
  filters: readonly DetectedFilter[] = [],
  type?: 'image' | 'video',
): boolean {
  const wanted: readonly string[] = type ? [type] : ['image', 'video'];
  return filters.some(
    ({ filterType, filterValue }) => filterType === fileType && wanted.includes(filterValue),
  );
}

/** The first kind of content in the query that the user could also have chosen as a filter. */
export function getNlpContentTypeFilterValue(
  filters: readonly DetectedFilter[] = [],
): string | undefined {
  return filters.find(
    ({ filterType, filterValue }) =>
      filterType === fileType && contentTypeOptions.some(({ key }) => key === filterValue),
  )?.filterValue;
}
