import { findChangedLines } from '#runtime/text/changed-lines.ts';
import { mergeLines } from '#runtime/text/merge-lines.ts';

interface Edit {
  /** What somebody has written, in their own way. */
  source: string;
  /** The same in ours, before the edit and after it. */
  before: string;
  after: string;
}

/**
 * Puts an edit into the text as it was written: other programs may know more of its signs than we do, and nobody
 * wants to see lines changed that they haven't touched.
 *
 * @param isRight whether a text means what the edited one does.
 * @returns undefined where that can't be done.
 */
export function keepWriting(edit: Edit, isRight: (text: string) => boolean): string | undefined {
  const { source, before, after } = edit;
  const start = countSame(before, after);
  const rest = [before.slice(start), after.slice(start)].map(reverse) as [string, string];
  const end = countSame(...rest);
  const removed = before.slice(start, before.length - end);
  const added = after.slice(start, after.length - end);
  const places = findPlaces(before, source, [start, before.length - end]);
  const tried = places.map(
    ([from, to]) =>
      () =>
        source.slice(0, from) + added + source.slice(to),
  );
  const merge = () => mergeLines(before, after, source);
  // Several edits may lie far apart.
  const isWide = removed.includes('\n') && added.includes('\n');
  for (const write of isWide ? [merge, ...tried] : [...tried, merge]) {
    const text = write();
    if (isRight(text)) return text;
  }
  return undefined;
}

/**
 * Where a part of our writing stands in the other one, which may have further signs at its edges: they belong to what
 * comes after it, to what comes before, or to itself.
 */
function findPlaces(
  before: string,
  source: string,
  edges: readonly [start: number, end: number],
): readonly (readonly [from: number, to: number])[] {
  const { removed, added } = findChangedLines(before.split(''), source.split(''));
  const kept = indexesOfKept(added);
  const counts = edges.map(
    (edge) => edge - removed.subarray(0, edge).reduce((sum, is) => sum + is, 0),
  );
  const [startCount = 0, endCount = 0] = counts;
  const after = (count: number) => (count > 0 ? (kept[count - 1] ?? 0) + 1 : 0);
  const upTo = (count: number) => kept[count] ?? source.length;
  return [
    [after(startCount), Math.max(after(startCount), after(endCount))],
    [upTo(startCount), Math.max(upTo(startCount), upTo(endCount))],
    [after(startCount), upTo(endCount)],
  ];
}

function indexesOfKept(added: Uint8Array): number[] {
  const kept: number[] = [];
  for (const [index, isAdded] of added.entries()) if (!isAdded) kept.push(index);
  return kept;
}

function countSame(one: string, other: string): number {
  let count = 0;
  while (count < Math.min(one.length, other.length) && one[count] === other[count]) count += 1;
  return count;
}

function reverse(text: string): string {
  return text.split('').reverse().join('');
}
