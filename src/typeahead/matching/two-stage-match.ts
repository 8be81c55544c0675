import { foldText } from './folded-text.ts';
import { fuzzyTokensMatch, tokenizeForMatch } from './fuzzy-words.ts';

export interface MatchCandidate<Item> {
  /** What the query is looked for in. Empty and absent texts never match. */
  searchableStrings: readonly (string | null | undefined)[];
  originalResult: Item;
  /** Matches every query. */
  shouldBypassTwoStageSearch?: boolean | undefined;
}

export interface MatchOptions {
  /** How many matches are enough. */
  limit?: number | undefined;
  /** Names have to begin with the query, and one that is the query itself isn't offered. */
  isRecents?: boolean | undefined;
  /** Names have to begin with the query. */
  isPeopleSearch?: boolean | undefined;
}

/**
 * The candidates that match what is typed, in their order: first those that contain it, then those
 * that have one of its words, mistyped or not. For a list that is searched more than once, keep a
 * `MatchIndex`: it finds the same.
 */
export function twoStageMatch<Item>(
  query: string,
  candidates: readonly MatchCandidate<Item>[],
  options: MatchOptions = {},
): Item[] {
  const { limit = Number.POSITIVE_INFINITY, isRecents, isPeopleSearch } = options;
  const typed = foldText(query);
  const found = new Set<MatchCandidate<Item>>();

  const collect = (matches: (text: string) => boolean) => {
    for (const candidate of candidates) {
      if (found.size >= limit) return;
      const { searchableStrings, shouldBypassTwoStageSearch } = candidate;
      const isFound =
        shouldBypassTwoStageSearch ||
        searchableStrings.some((text) => text && matches(foldText(text)));
      if (isFound) found.add(candidate);
    }
  };

  if (isRecents) {
    collect((text) => text.startsWith(typed) && text !== typed);
  } else if (isPeopleSearch) {
    collect((text) => text.startsWith(typed));
  } else {
    collect((text) => text.includes(typed));
    const typedWords = tokenizeForMatch(typed);
    collect((text) => fuzzyTokensMatch(typedWords, tokenizeForMatch(text)));
  }
  return Array.from(found, ({ originalResult }) => originalResult);
}
