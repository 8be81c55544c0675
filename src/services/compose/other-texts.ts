import type { OtherText } from '#services/assist-data/records.ts';

/**
 * Leaves out texts of which every line stands in the draft or in another text: whoever writes on leaves many
 * states that nobody will miss.
 */
export function withoutRepeated(texts: readonly OtherText[], draft: string): OtherText[] {
  const sorted = texts.toSorted((one, other) => one.time - other.time);
  // Each copy of a draft brings the same ones: only different texts are worth a look at their words.
  const different = new Map(sorted.map((text) => [text.markdown, text]));
  let kept = [...different.values()].map((text) => ({ text, lines: linesOf(text.markdown) }));
  const draftLines = linesOf(draft);
  const words = new Map<string, string[]>();
  for (const each of kept) {
    const others = kept.filter((other) => other !== each);
    const lines = new Set([...draftLines, ...others.flatMap((other) => other.lines)]);
    if (areAllIn(each.lines, lines, words)) kept = others;
  }
  return kept.map(({ text }) => text);
}

function linesOf(text: string): string[] {
  return text.split('\n').filter((line) => line.trim());
}

/** @param words of lines that were looked at before. */
function areAllIn(
  lines: readonly string[],
  among: ReadonlySet<string>,
  words: Map<string, string[]>,
): boolean {
  const knownWordsOf = (line: string) => {
    const known = words.get(line) ?? wordsOf(line);
    words.set(line, known);
    return known;
  };
  return lines.every((line) => {
    if (among.has(line)) return true;
    const wanted = knownWordsOf(line);
    return [...among].some((other) => hasInOrder(knownWordsOf(other), wanted));
  });
}

function wordsOf(line: string): string[] {
  return line.split(/\s+/).filter(Boolean);
}

/** Words may have been put between them. */
function hasInOrder(words: readonly string[], wanted: readonly string[]): boolean {
  if (words.length < wanted.length) return false;
  let found = 0;
  for (const word of words) if (word === wanted[found]) found += 1;
  return found === wanted.length;
}
