import { findChangedLines } from './changed-lines.ts';

export interface JoinedText {
  text: string;
  /** Otherwise both have changed the same words, and those of the other text are missing. */
  isWhole: boolean;
}

/** `joinTexts` for those to whom the first text matters more. */
export function mergeLines(original: string, own: string, other: string): string {
  return joinTexts(original, own, other).text;
}

/**
 * What two people have made of one text, line by line, and within a line word by word. Where both have changed the
 * same words, the first one's line stands; what both have added at one place stands there twice, the second one's
 * first.
 */
export function joinTexts(original: string, own: string, other: string): JoinedText {
  const lines = original.split('\n');
  const mine = findChanges(lines, own.split('\n'));
  const theirs = findChanges(lines, other.split('\n'));
  const joined: string[] = [];
  let isWhole = true;
  for (let place = 0; place <= lines.length; place += 1) {
    const [added, others] = [mine.added.get(place) ?? [], theirs.added.get(place) ?? []];
    const isInBoth = !mine.removed[place] && !theirs.removed[place];
    if (mine.removed[place] && theirs.removed[place] && added.length > 0 && others.length > 0) {
      const both = joinChangedLine(lines[place] ?? '', added, others);
      joined.push(...(both ?? added));
      isWhole &&= both !== undefined;
    } else {
      joined.push(...joinAdded(added, others));
    }
    if (isInBoth && place < lines.length) joined.push(lines[place] ?? '');
  }
  return { text: joined.join('\n'), isWhole };
}

interface Changes {
  /** By index: 1 for a part that is gone. */
  removed: Uint8Array;
  /** New parts by the index of the part that they come before. */
  added: ReadonlyMap<number, string[]>;
}

function findChanges(parts: readonly string[], newParts: readonly string[]): Changes {
  const { removed, added: isAdded } = findChangedLines(parts, newParts);
  const added = new Map<number, string[]>();
  let place = 0;
  for (const [index, part] of newParts.entries()) {
    if (isAdded[index]) {
      added.set(place, [...(added.get(place) ?? []), part]);
    } else {
      while (removed[place]) place += 1;
      place += 1;
    }
  }
  return { removed, added };
}

function joinAdded(own: readonly string[], other: readonly string[]): readonly string[] {
  if (own.length === 0 || other.length === 0) return [...other, ...own];
  // Both may have had a part of it before they parted.
  let same = 0;
  while (same < Math.min(own.length, other.length) && own[same] === other[same]) same += 1;
  if (same < Math.max(own.length, other.length))
    while (same > 0 && !own[same - 1]?.trim()) same -= 1;
  return [...own.slice(0, same), ...other.slice(same), ...own.slice(same)];
}

/** What both have made of a line, with the lines that they have added below it. Undefined when it can't be joined. */
function joinChangedLine(
  line: string,
  [own = '', ...ownRest]: readonly string[],
  [other = '', ...otherRest]: readonly string[],
): readonly string[] | undefined {
  const joined = own === other ? own : joinWords(line, own, other);
  return joined === undefined ? undefined : [joined, ...joinAdded(ownRest, otherRest)];
}

/** Undefined when both have changed the same words, or such that stand side by side: that would make no sentence. */
function joinWords(line: string, own: string, other: string): string | undefined {
  const words = toWords(line);
  const mine = findChanges(words, toWords(own));
  const theirs = findChanges(words, toWords(other));
  const isChanged = ({ removed, added }: Changes, place: number) =>
    Boolean(removed[place]) || added.has(place);
  const isInBoth = (place: number) => !mine.removed[place] && !theirs.removed[place];
  const joined: string[] = [];
  for (let place = 0; place <= words.length; place += 1) {
    const [added = [], others = []] = [mine.added.get(place), theirs.added.get(place)];
    const isNear = [place - 1, place, place + 1].some((near) => isChanged(theirs, near));
    if (isChanged(mine, place) && isNear) {
      const isSame =
        added.join('') === others.join('') && mine.removed[place] === theirs.removed[place];
      const isNextSentence = isInBoth(place) && sentenceEnd.test(words[place - 1] ?? '');
      if (!isSame && !isNextSentence) return undefined;
      joined.push(...(isSame ? added : joinAdded(added, others)));
    } else {
      joined.push(...others, ...added);
    }
    if (isInBoth(place) && place < words.length) joined.push(words[place] ?? '');
  }
  return joined.join('');
}

const sentenceEnd = /[.!?…。！？]["”’)*_]*$/;

/** Languages that write without spaces have a word for each sign. */
function toWords(line: string): string[] {
  return (
    line.match(/\s+|[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]|[^\s\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]+/gu) ??
    []
  );
}
