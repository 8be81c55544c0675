import { foldText } from '#typeahead/matching/folded-text.ts';
import {
  isMistypedWord,
  tokenizeForMatch,
  withoutStopWords,
} from '#typeahead/matching/fuzzy-words.ts';
import { type ChunkFinder, findTexts } from '#ui/features/results/entry.ts';

/**
 * Finds why a row is there: the typed text as a whole, else its words, else what they were meant to be.
 * Common words tell nothing beside others. They count only as whole words, and so do one or two letters:
 * nobody who types "is" means "history". Only the last word may still be unfinished. Scripts without
 * capitals write no spaces, so there everything counts anywhere.
 */
export function findTypedWords(query: string): ChunkFinder {
  const typed = foldText(query.trim());
  const all = tokenizeForMatch(typed);
  const telling = withoutStopWords(all);
  const words = telling.length > 0 ? telling : all;
  const find = findTexts([typed, ...words]);
  return (text) => {
    const isInWord = (place: number) => /[\p{Lu}\p{Ll}]/u.test(text.charAt(place));
    const found = find(text).filter(({ start, end }) => {
      if (end - start > 2 && telling.length > 0) return true;
      const isLast = foldText(text.slice(start, end)) === words.at(-1);
      return !isInWord(start - 1) && (isLast || !isInWord(end));
    });
    if (found.length > 0) return found;
    return [...text.matchAll(/[\p{L}\p{N}]+/gu)]
      .filter(([word]) => words.some((it) => isMistypedWord(it, foldText(word))))
      .map(({ 0: word, index }) => ({ start: index, end: index + word.length }));
  };
}
