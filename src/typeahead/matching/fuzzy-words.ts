import { jaroWinkler } from './word-similarity.ts';

/** Words that are too common to tell anything. */
const stopWords: ReadonlySet<string> = new Set(
  (
    'the a of and to in for that on is with at by it as but from be an was not this are has who he ' +
    'one or all if i no so we its do go our too my she her me'
  ).split(' '),
);

/** The words of a text in any script: "Q3-plan.pdf" has "Q3", "plan" and "pdf". */
export function tokenizeForMatch(text: string): string[] {
  return text.match(/[\p{L}\p{N}]+/gu) ?? [];
}

/**
 * The words of a query that are looked for when its text as a whole isn't found; none when they are
 * all too short or too common to tell anything. Expects folded texts, like all functions here.
 */
export function searchableWords(queryWords: readonly string[]): readonly string[] {
  const words = withoutStopWords(queryWords);
  return words.some((word) => word.length >= 3 || isOfWordlessScript(word)) ? words : [];
}

export function withoutStopWords(words: readonly string[]): string[] {
  return words.filter((word) => !stopWords.has(word));
}

/**
 * Of a language that puts no blanks between words: what is looked for may stand anywhere in a name, as “会議”
 * does in “四半期の会議資料”. A single sign tells too little.
 */
export function isOfWordlessScript(word: string): boolean {
  return /^[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}ー]{2,}$/u.test(
    word,
  );
}

/** Forgives a typing error, but neither in the first letter nor more than one letter too many. */
export function isMistypedWord(typed: string, word: string): boolean {
  return (
    Math.abs(typed.length - word.length) < 2 &&
    typed.charCodeAt(0) === word.charCodeAt(0) &&
    jaroWinkler(typed, word) >= 0.9
  );
}

/** Whether a word of the query begins or nearly is a word of the name. */
export function fuzzyTokensMatch(
  queryWords: readonly string[],
  nameWords: readonly string[],
): boolean {
  const typed = searchableWords(queryWords);
  if (typed.length === 0) return false;
  const words = withoutStopWords(nameWords);
  return typed.some((query) => {
    const isWithin = isOfWordlessScript(query);
    return words.some(
      (word) =>
        word.startsWith(query) || isMistypedWord(query, word) || (isWithin && word.includes(query)),
    );
  });
}
