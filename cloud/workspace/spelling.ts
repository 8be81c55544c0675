/** The nearest of the known words, if it is near enough to be what was meant. */
export function correctSpelling(word: string, vocabulary: readonly string[]): string | undefined {
  let nearest: string | undefined;
  let least = word.length > 5 ? 3 : 2;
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

/** Letters to add, drop or replace to make one word of the other. */
function countEdits(one: string, other: string): number {
  let row = Array.from({ length: other.length + 1 }, (_, index) => index);
  for (const [line, letter] of [...one].entries()) {
    const next = [line + 1];
    for (let column = 0; column < other.length; column++) {
      const replaced = (row[column] ?? 0) + Number(letter !== other[column]);
      const dropped = (row[column + 1] ?? 0) + 1;
      next.push(Math.min(replaced, dropped, (next[column] ?? 0) + 1));
    }
    row = next;
  }
  return row.at(-1) ?? 0;
}

export function withoutAccents(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '');
}
