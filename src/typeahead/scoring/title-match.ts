/*
 * Rates how well a row's title fits a query. titleMatcher prepares the query once and returns a
 * function that picks the text of each row, folds it and compares the two. Names of applications
 * are tried by the beginnings of their words first and fall back to the general comparison, which
 * mixes four shares into one number.
 */
import { tagged } from '#runtime/logging/logger.ts';
import { foldText } from '../matching/folded-text.ts';
import { tokenizeForMatch } from '../matching/fuzzy-words.ts';
import { SourceId, type UnscoredResult } from '../model.ts';
import { nameOfRow } from '../row-rules.ts';
import { withoutMarkup } from '../without-markup.ts';

const log = tagged('service-typeahead-search/scoring/title-match');

/** Tells how well a row's title fits the query, from 0 to 1. */
export function titleMatcher(query: string): (row: UnscoredResult) => number {
  const typed = foldText(query);
  const typedWords = tokenizeForMatch(typed);
  return (row) => {
    if (!query) return 0;
    if (row.type === 'native-recommendation' && row.metadata?.source === SourceId.Wharl) {
      // Found by its meaning: the words of the title tell less.
      const { relevanceScore } = row.result;
      // A relevance of 0 counts as well; only without one does the title decide.
      if (relevanceScore != null) return relevanceScore;
    }
    const title = foldText(titleOf(row) ?? '');
    // Also keeps the divisions by the title's length below from meeting zero.
    if (!title) return 0;
    return row.type === 'desktop-application'
      ? matchApplicationName(typed, typedWords, title)
      : matchTitle(typed, typedWords, title);
  };
}

/** Everything folded. */
function matchTitle(typed: string, typedWords: readonly string[], title: string): number {
  // The sum below can't reach 1 for several words, as the spaces between them are never covered:
  // "project plan q3" against itself would get 0.973.
  if (typed === title) return 1;
  const titleWords = tokenizeForMatch(title);
  const whole = shareOf(typedWords, (word) => titleWords.includes(word));
  const begun = shareOfBegunWords(typedWords, titleWords);
  // Cuts typed words out wherever they stand, even inside others: "dar" leaves 5 of the 8
  // characters of "calendar".
  const rest = typedWords.reduce((text, word) => text.replaceAll(word, ''), title);
  const covered = 1 - rest.length / title.length;
  return 0.5 * whole + 0.2 * begun + 0.2 * covered + 0.1 * earliness(typedWords, title);
}

/** Whoever types the beginnings of an application's words means the application. */
function matchApplicationName(typed: string, typedWords: readonly string[], name: string): number {
  const isBegun = shareOfBegunWords(typedWords, tokenizeForMatch(name)) === 1;
  // From 0.9 up, so it beats a mere partial match: "cal" gets 1 for "calendar", while "dar" begins
  // no word and gets 0.1125.
  return isBegun ? 0.9 + 0.1 * earliness(typedWords, name) : matchTitle(typed, typedWords, name);
}

function shareOfBegunWords(typedWords: readonly string[], words: readonly string[]): number {
  return shareOf(typedWords, (typed) => words.some((word) => word.startsWith(typed)));
}

function shareOf(words: readonly string[], isFound: (word: string) => boolean): number {
  // 0 for no words, where the division would give NaN.
  return words.length && words.filter(isFound).length / words.length;
}

/** 1 when the first match is at the very start. */
function earliness(typedWords: readonly string[], title: string): number {
  const positions = typedWords.map((word) => title.indexOf(word)).filter((at) => at >= 0);
  // Without any match the minimum would be Infinity, hence the 0.
  return positions.length && 1 - Math.min(...positions) / title.length;
}

function titleOf(row: UnscoredResult): string | undefined {
  switch (row.type) {
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'desktop-file':
      return messageTextOf(row.result) || row.result.title;
    case 'stack':
      // Not nameOfRow here: its translated default title would match queries though the stack has
      // no name.
      if (!row.result.stack_data?.name)
        log.warnRemoteNoPii("Couldn't get title to score, Stack has no name");
      return row.result.stack_data?.name;
    default:
      return nameOfRow(row);
  }
}

interface PossibleMessage {
  logicalType?: string | null | undefined;
  highlights?: Record<string, { text?: string[] }> | null | undefined;
}

/** What a chat message says, which tells more than its title; undefined for anything else. */
export function messageTextOf({ logicalType, highlights }: PossibleMessage): string | undefined {
  if (logicalType !== 'message' && logicalType !== 'thread') return undefined;
  // Only the first fragment counts; an empty one becomes undefined, so the title is used instead.
  return withoutMarkup(highlights?.body?.text?.[0] ?? '') || undefined;
}
