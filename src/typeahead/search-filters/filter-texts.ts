import type { SearchFilter } from '#api/search-filter.ts';
import { keywordForFilterType } from './operators.ts';

/** What a filter is called. Empty for those without a name. */
export function getFilterDisplayValue({ type, parameters }: SearchFilter): string {
  switch (type) {
    case 'connector':
      return parameters.displayName ?? '';
    case 'contentType':
      return parameters.label ?? '';
    case 'person':
      return parameters.email || parameters.displayName || '';
    case 'lastUpdated':
      return parameters.title ?? '';
    case 'channel':
      return parameters.channelName ?? '';
    default:
      return '';
  }
}

/** The display value, but people go by their names, not by their addresses. */
export function getFilterName(filter: SearchFilter): string {
  const name = filter.type === 'person' && filter.parameters.displayName;
  return name || getFilterDisplayValue(filter);
}

/** As the display value, for filters that can be typed; empty for others. */
export function getFilterQueryText(filter: SearchFilter): string {
  return keywordForFilterType(filter.type) ? getFilterDisplayValue(filter) : '';
}

/** Such as "From: ann@example.com", close to what is typed. */
export function getFilterChipLabel(filter: SearchFilter): string {
  const keyword = keywordForFilterType(filter.type);
  if (!keyword) return '';
  return `${keyword.slice(0, 1).toUpperCase()}${keyword.slice(1)}: ${getFilterDisplayValue(filter)}`;
}
