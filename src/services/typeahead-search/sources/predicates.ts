import type { Mode } from '#typeahead/model.ts';
import {
  type FilterType,
  hasOperatorPrefix,
  keywordForFilterType,
  looksLikeEmail,
  operatorToken,
  parseFilterInProgress,
  splitAtBlanks,
} from '#typeahead/search-filters/operators.ts';
import { shortestCloudQuery } from '#typeahead/typeahead-config.ts';
import type { SourceContext } from './source.ts';

type Config = Pick<SourceContext, 'config'>;

/** A command: only those that know commands answer it. */
export function isCommand(query: string): boolean {
  return query.startsWith('/');
}

/**
 * A filter is being typed. It is finished as soon as it is one of those that the user could set; an
 * e-mail address needs not be known, but is unfinished as long as it might become a known one.
 */
export function isTypingFilter(query: string, { config }: Config): boolean {
  const { filterType, query: value } = parseFilterInProgress(query);
  const keyword = filterType && keywordForFilterType(filterType);
  if (!keyword || config.allFiltersSet.has(operatorToken(keyword, value))) return false;
  if (keyword !== 'from' || !looksLikeEmail(value)) return true;
  const beginning = operatorToken(keyword, value);
  return [...config.allFiltersSet].some((known) => known.toLowerCase().startsWith(beginning));
}

/** A second filter of a kind that a search can have only one of. */
export function isRepeatedFilter(query: string, type: FilterType): boolean {
  const token = `${keywordForFilterType(type)}:`;
  const words = splitAtBlanks(query).filter((word) => word.includes(token));
  return words.length > 1 && parseFilterInProgress(query).filterType === type;
}

/** Words to search for, with or without filters that are typed out. */
export function isItemQuery(query: string, mode: Mode, context: Config): boolean {
  return (
    (mode === 'default' || mode === 'find') &&
    !isCommand(query) &&
    (!hasOperatorPrefix(query) || !isTypingFilter(query, context)) &&
    query !== context.config.initialQuery
  );
}

export function isLiveQuery(query: string, mode: Mode, context: Config): boolean {
  return query.length >= shortestCloudQuery && isItemQuery(query, mode, context);
}

/** Neither a command nor a filter, and not what the page was opened with. */
export function isPlainQuery(query: string, { config }: Config): boolean {
  return !isCommand(query) && !hasOperatorPrefix(query) && query !== config.initialQuery;
}
