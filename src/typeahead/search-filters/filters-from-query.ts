import type { SearchFilter } from '#api/search-filter.ts';
import { foldText } from '../matching/folded-text.ts';
import { countedFromNow } from './filter-options.ts';
import { getFilterDisplayValue } from './filter-texts.ts';
import {
  type FilterKeyword,
  filterTokenValue,
  filterTypeForKeyword,
  looksLikeEmail,
  operatorKeywords,
  parseOperatorTokens,
} from './operators.ts';

/** A search can be narrowed to several apps, but only to one of everything else. */
const repeatableKeyword: FilterKeyword = 'in';

/**
 * The filters that a query asks for in its own words.
 * @param current Filters that are set; they are kept as they are, with their times and names.
 * @param known All that the user could set.
 */
export function filtersFromQuery(
  query: string,
  current: readonly SearchFilter[],
  known: readonly SearchFilter[],
): SearchFilter[] {
  const used = new Set<FilterKeyword>();
  return parseOperatorTokens(query).flatMap(([keyword, value]) => {
    if (!operatorKeywords.has(keyword) || (used.has(keyword) && keyword !== repeatableKeyword)) {
      return [];
    }
    const type = filterTypeForKeyword(keyword);
    const means = (filter: SearchFilter) => isTypedAs(filter, value);
    const isOfType = (filter: SearchFilter) => filter.type === type && means(filter);
    // Whoever mixes up the keywords still means the filter.
    const offered = known.find(isOfType) ?? known.find(means);
    const filter =
      current.find(isOfType) ??
      (offered && countedFromNow(offered)) ??
      (keyword === 'from' && value ? personNamed(value) : undefined);
    if (!filter) return [];
    used.add(keyword);
    return [filter];
  });
}

function isTypedAs(filter: SearchFilter, value: string): boolean {
  const typed = foldText(value);
  // People write "type:courriel" as they read it. Persons may share a name: theirs is searched for as it is.
  const name = filter.type === 'person' ? '' : getFilterDisplayValue(filter).replaceAll(' ', '_');
  return [filterTokenValue(filter), filter.id, name].some(
    (text) => text && foldText(text) === typed,
  );
}

function personNamed(value: string): SearchFilter {
  if (looksLikeEmail(value)) return { id: value, type: 'person', parameters: { email: value } };
  const displayName = value.replaceAll('_', ' ');
  return { id: displayName, type: 'person', parameters: { displayName } };
}
