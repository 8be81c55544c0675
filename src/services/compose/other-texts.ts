import type { OtherText } from '#services/assist-data/records.ts';

/**
 * Leaves out texts of which every line stands in the draft or in another text: whoever writes on leaves many
 * states that nobody will miss.
 */
export function withoutRepeated(texts: readonly OtherText[], draft: string): OtherText[] {
  let kept = texts.toSorted((one, other) => one.time - other.time);
  for (const text of kept) {
    const others = kept.filter((other) => other !== text);
    const lines = [draft, ...others.map(({ markdown }) => markdown)].flatMap(linesOf);
    if (areAllIn(linesOf(text.markdown), lines)) kept = others;
  }
  return kept;
}

function linesOf(text: string): string[] {
  return text.split('\n').filter((line) => line.trim());
}

function areAllIn(lines: readonly string[], among: readonly string[]): boolean {
  const known = new Set(among);
  const rest = lines.filter((line) => !known.has(line)).map(wordsOf);
  if (rest.length === 0) return true;
  const longer = among.map(wordsOf);
  return rest.every((words) => longer.some((other) => hasInOrder(other, words)));
}

function wordsOf(line: string): string[] {
  return line.split(/\s+/).filter(Boolean);
}

/** Words may have been put between them. */
function hasInOrder(words: readonly string[], wanted: readonly string[]): boolean {
  let found = 0;
  for (const word of words) if (word === wanted[found]) found += 1;
  return found === wanted.length;
}
