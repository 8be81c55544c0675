/** The nearest of the known words, if it is near enough to be what was meant. */
export function correctSpelling(word: string, vocabulary: readonly string[]): string | undefined {
  let nearest: string | undefined;
  // Shorter words of other languages would become names of things here: "réunion" isn't "region".
  let least = word.length > 7 ? 3 : 2;
  for (const candidate of vocabulary) {
    // People rarely miss the first letter.
    if (candidate[0] !== word[0]) continue;
    if (Math.abs(candidate.length - word.length) >= least) continue;
    const distance = countEdits(word, candidate);
    if (distance < least) {
      least = distance;
      nearest = candidate;
    }
  }
  return nearest;
}

/** Letters to add, drop, replace or swap with the next to make one word of the other. */
function countEdits(one: string, other: string): number {
  let last: number[] = [];
  let row = Array.from({ length: other.length + 1 }, (_, index) => index);
  for (let line = 1; line <= one.length; line++) {
    const next = [line];
    for (let column = 1; column <= other.length; column++) {
      const isSame = one[line - 1] === other[column - 1];
      const replaced = (row[column - 1] ?? 0) + Number(!isSame);
      const dropped = (row[column] ?? 0) + 1;
      const isSwapped = one[line - 1] === other[column - 2] && one[line - 2] === other[column - 1];
      const swapped = isSwapped ? (last[column - 2] ?? 0) + 1 : replaced;
      next.push(Math.min(replaced, dropped, swapped, (next[column - 1] ?? 0) + 1));
    }
    last = row;
    row = next;
  }
  return row.at(-1) ?? 0;
}

export function withoutAccents(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '');
}
