import type { PageResult } from '../driver/page-result.ts';

/** All passages of a result that match the query, as one text. */
export function getHighlightsText({ highlights }: PageResult): string {
  return Object.values(highlights ?? {})
    .flatMap(({ text = [] }) => text)
    .map((passage) => passage.toLowerCase().trim())
    .filter(Boolean)
    .join(' ');
}

/** From 0 to 1, by the neighbouring words that two texts share. */
export function bigramSimilarity(a: string, b: string): number {
  if (!a || !b) return 0;
  const first = wordBigramSet(a);
  const second = wordBigramSet(b);
  if (first.size + second.size === 0) return 1;
  const shared = [...first].filter((pair) => second.has(pair)).length;
  return (2 * shared) / (first.size + second.size);
}

export function wordBigramSet(text: string): ReadonlySet<string> {
  const words = text.split(/\s+/).filter(Boolean);
  const pairs = words.slice(1).map((word, index) => `${words[index]} ${word}`);
  // So few pairs say little.
  const single = words.length <= 3 ? words.filter((word) => word.length > 3) : [];
  return new Set([...pairs, ...single]);
}
