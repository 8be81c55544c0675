import { findChangedLines } from './changed-lines.ts';

/**
 * What two people have made of one text, line by line. Where both have changed the same line, the first one's
 * stands; what both have added at one place stands there twice, the second one's first.
 */
export function mergeLines(original: string, own: string, other: string): string {
  const lines = original.split('\n');
  const mine = findChanges(lines, own);
  const theirs = findChanges(lines, other);
  const merged: string[] = [];
  for (let place = 0; place <= lines.length; place += 1) {
    const isInBoth = !mine.removed[place] && !theirs.removed[place];
    merged.push(...joinAdded(mine, theirs, place));
    if (isInBoth && place < lines.length) merged.push(lines[place] ?? '');
  }
  return merged.join('\n');
}

interface Changes {
  /** By index: 1 for a line that is gone. */
  removed: Uint8Array;
  /** New lines by the index of the line that they come before. */
  added: ReadonlyMap<number, string[]>;
}

function findChanges(lines: readonly string[], text: string): Changes {
  const newLines = text.split('\n');
  const { removed, added: isAdded } = findChangedLines(lines, newLines);
  const added = new Map<number, string[]>();
  let place = 0;
  for (const [index, line] of newLines.entries()) {
    if (isAdded[index]) {
      added.set(place, [...(added.get(place) ?? []), line]);
    } else {
      while (removed[place]) place += 1;
      place += 1;
    }
  }
  return { removed, added };
}

function joinAdded(mine: Changes, theirs: Changes, place: number): string[] {
  const own = mine.added.get(place) ?? [];
  const other = theirs.added.get(place) ?? [];
  const isSame = own.join('\n') === other.join('\n');
  const isInPlaceOfOneLine = mine.removed[place] && theirs.removed[place];
  return own.length > 0 && (isSame || isInPlaceOfOneLine) ? own : [...other, ...own];
}
