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
 * What two people have made of one text, line by line, and within lines word by word. Where both have changed the
 * same words, the first one's lines stand; what both have added at one place stands there twice, the second one's
 * first.
 */
export function joinTexts(original: string, own: string, other: string): JoinedText {
  const lines = toLines(original);
  const joined: string[] = [];
  let isWhole = true;
  let place = 0;
  const pieces = [own, other].map((text) => findPieces(lines, toLines(text)));
  for (const { start, end, sides } of groupPieces(pieces)) {
    joined.push(...lines.slice(place, start));
    place = end;
    const [added = [], others = []] = sides.map((side) => side.flatMap((piece) => piece.added));
    if (start === end) {
      joined.push(...joinAdded(added, others));
    } else if (added.length === 0 || others.length === 0) {
      joined.push(...added, ...others);
    } else {
      const [mine = [], theirs = []] = sides.map((side) =>
        applyPieces(lines, side, { start, end }),
      );
      const before = lines.slice(start, end).join('');
      const [own, other] = [mine.join(''), theirs.join('')];
      // Somebody has gone on with what the first one has written.
      const isTakenUp = other.startsWith(own) && !before.startsWith(own);
      const both = isTakenUp ? other : joinWords(before, own, other);
      joined.push(both ?? own);
      isWhole &&= both !== undefined;
    }
  }
  joined.push(...lines.slice(place));
  return { text: joined.join('').replace(beginning, ''), isWhole };
}

const beginning = /^\n{0,2}/;

/**
 * Each with the line breaks before it: an empty line looks like all others, and would keep apart what has become of
 * one paragraph. The first line gets such as it has when others come before it.
 */
function toLines(text: string): string[] {
  return `\n\n${text}`.match(/\n*[^\n]+|\n+$/g) ?? [];
}

/** Neighbouring lines, by their places in the original, and what has become of them. */
interface Piece {
  start: number;
  /** The place behind them. The same as `start` when there were none, and lines are only added. */
  end: number;
  added: readonly string[];
}

function findPieces(lines: readonly string[], newLines: readonly string[]): Piece[] {
  const { removed, added } = findChanges(lines, newLines);
  const pieces: Piece[] = [];
  for (let start = 0, end = 0; start <= lines.length; start = Math.max(start + 1, end)) {
    end = start;
    while (removed[end]) end += 1;
    if (end > start || added.has(start)) pieces.push({ start, end, added: added.get(start) ?? [] });
  }
  return pieces;
}

interface PieceGroup {
  start: number;
  end: number;
  /** One list for each text. */
  sides: Piece[][];
}

/** Puts together what can only be joined together. Lines that are added before a changed one stay by themselves. */
function groupPieces(texts: readonly Piece[][]): PieceGroup[] {
  const groups: PieceGroup[] = [];
  const all = texts.flatMap((pieces, side) => pieces.map((piece) => ({ piece, side })));
  all.sort(({ piece: one }, { piece: other }) => one.start - other.start || one.end - other.end);
  for (const { piece, side } of all) {
    const last = groups.at(-1);
    const isSamePlace = piece.start === last?.start && piece.end === last.end;
    let group = last;
    if (!group || (piece.start >= group.end && !isSamePlace)) {
      group = { start: piece.start, end: piece.end, sides: texts.map(() => []) };
      groups.push(group);
    }
    group.end = Math.max(group.end, piece.end);
    group.sides[side]?.push(piece);
  }
  return groups;
}

/** A part of the original as one of the texts has it. */
function applyPieces(
  lines: readonly string[],
  pieces: readonly Piece[],
  { start, end }: Pick<Piece, 'start' | 'end'>,
): string[] {
  const changed: string[] = [];
  let place = start;
  for (const piece of pieces) {
    changed.push(...lines.slice(place, piece.start), ...piece.added);
    place = piece.end;
  }
  return [...changed, ...lines.slice(place, end)];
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
    const isNear = [place - 1, place, place + 1].some(
      (near) => isChanged(theirs, near) && !addsSentences(words, theirs, near),
    );
    if (isChanged(mine, place) && isNear) {
      const isSame =
        added.join('') === others.join('') && mine.removed[place] === theirs.removed[place];
      const isNextSentence = isInBoth(place) && sentenceEnd.test(words[place - 1] ?? '');
      if (!isSame && !isNextSentence) return undefined;
      joined.push(...(isSame ? added : joinSentences(added, others)));
    } else {
      joined.push(...others, ...added);
    }
    if (isInBoth(place) && place < words.length) joined.push(words[place] ?? '');
  }
  return joined.join('');
}

/** Whoever writes the next sentence isn't disturbed by others before it. */
function addsSentences(words: readonly string[], { removed, added }: Changes, place: number) {
  const before = words.slice(0, place).findLast((word) => word.trim()) ?? '';
  const sentences = added.get(place)?.findLast((word) => word.trim()) ?? '';
  return !removed[place] && sentenceEnd.test(before) && sentenceEnd.test(sentences);
}

/** Many sentences begin with the same word: both had only whole ones before they parted. */
function joinSentences(own: readonly string[], other: readonly string[]): readonly string[] {
  let same = 0;
  while (same < own.length && own[same] === other[same]) same += 1;
  while (same > 0 && !sentenceEnd.test(own[same - 1] ?? '')) same -= 1;
  return [...other, ...own.slice(same)];
}

const sentenceEnd = /[.!?…。！？]["”’)*_]*$/;

/** With the spaces between them. Languages that write without spaces have a word for each sign. */
export function toWords(line: string): string[] {
  return (
    line.match(/\s+|[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]|[^\s\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]+/gu) ??
    []
  );
}
