import type { SearchFilter } from '#api/search-filter.ts';

/** Apps whose messages stand in channels, and their messages as a kind of content. */
export const idsWithChannels: ReadonlySet<string> = new Set(['slack', 'messages']);

/** Nothing of another app lies in a channel: beside one, the other app would seem to be empty. */
export function withFittingChannels(filters: readonly SearchFilter[]): readonly SearchFilter[] {
  const places = filters.filter(({ type }) => type === 'connector' || type === 'contentType');
  const isInChannels = places.length > 0 && places.every(({ id }) => idsWithChannels.has(id));
  return isInChannels ? filters : filters.filter(({ type }) => type !== 'channel');
}
