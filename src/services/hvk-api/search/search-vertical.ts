import type { Tagged } from '#api/records/tagged.ts';
import type { SearchFilter } from '#api/search-filter.ts';

export interface VerticalOptions {
  messagesVerticalEnabled: boolean;
  multimediaVerticalEnabled: boolean;
  /** The answer has media as a block of their own. */
  searchBlockRankingEnabled: boolean;
}

/** The part of the search that knows best what the filters ask for. */
export function chooseSearchVertical(
  filters: readonly SearchFilter[],
  options: VerticalOptions,
): Tagged {
  const ids = new Set(filters.map(({ id }) => id));
  if (options.messagesVerticalEnabled && (ids.has('messages') || ids.has('slack'))) {
    return { '.tag': 'messages' };
  }
  if (options.multimediaVerticalEnabled && ['image', 'video', 'audio'].some((id) => ids.has(id))) {
    return { '.tag': 'multimedia' };
  }
  if (options.searchBlockRankingEnabled && filters.length === 0) return { '.tag': 'block_ranking' };
  return { '.tag': 'default_search_vertical' };
}
