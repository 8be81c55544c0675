import { textForIndex } from '#typeahead/matching/folded-text.ts';
import { tokenizeForMatch, withoutStopWords } from '#typeahead/matching/fuzzy-words.ts';

/** Numbers of a vector. Twice as many would find little more and take twice the memory and time. */
export const vectorSize = 256;

/** The words of a text as they are compared, without those that tell nothing. */
export function wordsOf(text: string): string[] {
  const words = tokenizeForMatch(textForIndex(text));
  const telling = withoutStopWords(words);
  return telling.length ? telling : words;
}

/**
 * The words of a text as a direction: the more two texts have in common, the closer theirs are. Each
 * word and each piece of it adds to a few numbers that its hash chooses. So words that are misspelt or
 * have another ending are still alike, but nothing is understood.
 */
export function toVector(
  words: readonly string[],
  weightOf: (word: string) => number = () => 1,
): Int8Array {
  const sum = new Float32Array(vectorSize);
  for (const word of words) addWord(sum, word, weightOf(word));
  const length = Math.hypot(...sum);
  // The numbers of a direction are small: few are cut off here, and the others keep their precision.
  return Int8Array.from(sum, (value) =>
    length ? Math.max(-127, Math.min(127, Math.round((value / length) * scale))) : 0,
  );
}

/** A number of this size stands for 1. */
const scale = 254;

/** How alike two texts are: from 0 for nothing in common to 1. */
export function likeness(a: Int8Array, vectors: Int8Array, start = 0): number {
  let sum = 0;
  // Four at a time: this is most of what a search does.
  for (let i = 0; i < vectorSize; i += 4) {
    const at = start + i;
    sum +=
      (a[i] as number) * (vectors[at] as number) +
      (a[i + 1] as number) * (vectors[at + 1] as number) +
      (a[i + 2] as number) * (vectors[at + 2] as number) +
      (a[i + 3] as number) * (vectors[at + 3] as number);
  }
  return Math.max(0, Math.min(1, sum / scale ** 2));
}

function addWord(sum: Float32Array, word: string, weight: number): void {
  const marked = `^${word}$`;
  const pieceCount = Math.max(1, marked.length - 2);
  add(sum, marked, 0.4 * weight);
  // Together the pieces weigh as much, however long the word is.
  const ofPiece = (0.9 * weight) / Math.sqrt(pieceCount);
  for (let i = 0; i < pieceCount; i++) add(sum, marked.slice(i, i + 3), ofPiece);
}

/** Two numbers each, so that features that share one are still told apart. */
function add(sum: Float32Array, feature: string, weight: number): void {
  let hash = 0x811c9dc5;
  for (let i = 0; i < feature.length; i++) {
    hash = Math.imul(hash ^ feature.charCodeAt(i), 0x01000193);
  }
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d);
  hash ^= hash >>> 13;
  const half = weight * Math.SQRT1_2;
  const first = hash & 0xff;
  const second = (hash >>> 8) & 0xff;
  sum[first] = (sum[first] as number) + (hash & 0x10000 ? half : -half);
  sum[second] = (sum[second] as number) + (hash & 0x20000 ? half : -half);
}
