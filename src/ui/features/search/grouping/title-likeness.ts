const status = '(?:draft|final|old|new|revised|updated)';

/** In this order: each step relies on what the ones before have left. */
const notOfTheName: readonly [part: RegExp, replacement: string][] = [
  // The file's extension. Behind the dot of "No.12" stands a part of the name.
  [/\.(?!\d+$)\w+$/, ''],
  // How programs and people call copies.
  [/\(?\bcopy\s+of\s+/g, ''],
  [/\s*\(\d+\)/g, ''],
  [/\s*-\s*copy\s*\d*/g, ''],
  [/\s*\bcopy\s*\d*/g, ''],
  [/\s+v\d+$/, ''],
  [new RegExp(`\\s*\\(${status}\\)`, 'g'), ''],
  [new RegExp(`\\s*-\\s*${status}$`), ''],
  [/[-_]+/g, ' '],
  [/\s+/g, ' '],
];

/** The name that a document has in common with its copies, versions and drafts. */
export function normalizeTitleForGrouping(title: string): string {
  return notOfTheName
    .reduce((text, [part, replacement]) => text.replace(part, replacement), title.toLowerCase())
    .trim();
}

/** From 0 to 1, by the letters that would have to change. */
export function editSimilarity(a: string, b: string): number {
  return a === b ? 1 : 1 - editDistance(a, b) / Math.max(a.length, b.length);
}

/** In short titles a single letter makes another name. */
export function similarTitleThreshold(meanLength: number): number {
  if (meanLength <= 15) return 0.95;
  return meanLength <= 30 ? 0.9 : 0.85;
}

export function areTitlesAlike(a: string, b: string): boolean {
  const threshold = similarTitleThreshold((a.length + b.length) / 2);
  // Most pairs are told apart by their lengths alone.
  const mostAlike = 1 - Math.abs(a.length - b.length) / Math.max(a.length, b.length, 1);
  return (
    mostAlike >= threshold &&
    editSimilarity(a, b) >= threshold &&
    placesInSeries(a) === placesInSeries(b)
  );
}

const versionNumber = /(?<!\p{L})(?:v|version|rev|revision|draft)[. ]*\p{N}+/gu;
const placeInSeries =
  /(?<![\p{L}\p{N}])(?:\p{L}*\p{N}[\p{L}\p{N}]*|\p{L}|[ivx]+)(?![\p{L}\p{N}])/gu;

/**
 * "Exhibit 12" and "Exhibit 13", "Annex A" and "Annex B", the minutes of two days: a single letter is
 * between them, and they are no versions of each other.
 */
function placesInSeries(title: string): string {
  return title.replace(versionNumber, '').match(placeInSeries)?.join(' ') ?? '';
}

/** Letters to add, take away or replace. */
function editDistance(a: string, b: string): number {
  let previous = Array.from({ length: b.length + 1 }, (_, index) => index);
  for (let i = 1; i <= a.length; i++) {
    const current = [i];
    for (let j = 1; j <= b.length; j++) {
      const replaced = (previous[j - 1] ?? 0) + (a[i - 1] === b[j - 1] ? 0 : 1);
      current.push(Math.min(replaced, (previous[j] ?? 0) + 1, (current[j - 1] ?? 0) + 1));
    }
    previous = current;
  }
  return previous[b.length] ?? 0;
}
