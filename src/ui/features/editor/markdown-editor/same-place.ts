import { findChangedLines } from '#runtime/text/changed-lines.ts';
import { toWords } from '#runtime/text/merge-lines.ts';

/** Letters beside a place by which it is found again, the surest first. */
const contextLengths = [60, 30, 15, 8, 4];

/**
 * Where a place of a text is after others have changed the text: in the same sentence, however much has come or
 * gone before it. What stood there may be gone; then it is where that was.
 */
export function findSamePlace(before: string, place: number, after: string): number {
  return findAtWord(before, place, after) ?? findOutsideWords(before, place, after);
}

/**
 * At the word that somebody writes. Its first letters alone may be those of another word, which has come before it.
 * Undefined when there is no word, or it is gone.
 */
function findAtWord(before: string, place: number, after: string): number | undefined {
  const [words, newWords] = [findWords(before), findWords(after)];
  const index = findWordAt(words, before, place);
  const word = words[index];
  if (!word) return undefined;
  for (const neighbours of neighboursOfWord) {
    const found = newWords[findSameWord(words, index, newWords, neighbours)];
    if (!found) continue;
    const spaces = /^[^\S\n]*/.exec(after.slice(found.end))?.[0].length ?? 0;
    return Math.min(found.start + place - word.start, found.end + spaces);
  }
  return undefined;
}

/** What has come may begin or end with the same words: those beside them tell which are meant, if they are still there. */
const neighboursOfWord: readonly (readonly number[])[] = [
  [-4, -3, -2, -1, 0, 1, 2, 3, 4],
  [-1, 0, 1],
  [0, 1],
  [-1, 0],
  [0],
];

function findSameWord(
  words: readonly Word[],
  index: number,
  newWords: readonly Word[],
  neighbours: readonly number[],
): number {
  const [lines, newLines] = [words, newWords].map((all) =>
    all.map((_, place) => neighbours.map((near) => all[place + near]?.text).join(' ')),
  );
  const { removed, added } = findChangedLines(lines ?? [], newLines ?? []);
  if (removed[index]) return -1;
  const keptBefore = words.slice(0, index).filter((_, place) => !removed[place]).length;
  return newWords.flatMap((_, place) => (added[place] ? [] : place))[keptBefore] ?? -1;
}

/** The word that ends at the place or is around it, else the one that begins there, else the last one of its line. */
function findWordAt(words: readonly Word[], text: string, place: number): number {
  const find = (isIt: (word: Word) => boolean) =>
    words.findLastIndex((word) => word.text !== lineEnd && isIt(word));
  const places = [
    find(({ start, end }) => start < place && place <= end),
    find(({ start }) => start === place),
    find(({ end }) => end < place && !text.slice(end, place).includes(lineEnd)),
  ];
  return places.find((index) => index >= 0) ?? -1;
}

interface Word {
  text: string;
  start: number;
  end: number;
}

const lineEnd = '\n';

/** With the ends of lines, also of the last one. */
function findWords(text: string): Word[] {
  let end = 0;
  return toWords(text + lineEnd).flatMap((word) => {
    const start = end;
    end += word.length;
    if (word.trim()) return { text: word, start, end };
    return word.includes(lineEnd) ? { text: lineEnd, start, end } : [];
  });
}

function findByLetters(before: string, place: number, after: string): number {
  const start = countSame(before, after);
  const end = countSameEnd(before, after, start);
  if (place <= start) return place;
  if (place >= before.length - end) return after.length - (before.length - place);
  for (const length of contextLengths) {
    const [left, right] = [
      before.slice(Math.max(0, place - length), place),
      before.slice(place, place + length),
    ];
    const found = [
      ...findAll(after, left + right).map((index) => index + left.length),
      ...findAll(after, left).map((index) => index + left.length),
      ...findAll(after, right),
    ];
    const [nearest] = found.toSorted(
      (one, other) => Math.abs(one - place) - Math.abs(other - place),
    );
    if (nearest !== undefined) return nearest;
  }
  return after.length - end;
}

/** Whoever has written at the end of a word goes on at the end of one. */
function findOutsideWords(before: string, place: number, after: string): number {
  const found = findByLetters(before, place, after);
  const isWithinWord = (text: string, at: number) =>
    toWords(text.slice(Math.max(at - 1, 0), at + 1)).some((word) => word.trim().length > 1);
  if (isWithinWord(before, place) || !isWithinWord(after, found)) return found;
  return found + (toWords(after.slice(found))[0]?.length ?? 0);
}

/** The end of what has changed, where who takes a step back goes on. */
export function findChangeEnd(before: string, after: string): number {
  return after.length - countSameEnd(before, after, countSame(before, after));
}

function countSame(one: string, other: string): number {
  let count = 0;
  while (count < Math.min(one.length, other.length) && one[count] === other[count]) count += 1;
  return count;
}

/** @param start letters that are the same at the beginning: they don't count twice. */
function countSameEnd(one: string, other: string, start: number): number {
  const most = Math.min(one.length, other.length) - start;
  let count = 0;
  while (count < most && one.at(-1 - count) === other.at(-1 - count)) count += 1;
  return count;
}

function findAll(text: string, part: string): number[] {
  const found: number[] = [];
  if (!part.trim()) return found;
  for (let index = text.indexOf(part); index >= 0; index = text.indexOf(part, index + 1)) {
    found.push(index);
  }
  return found;
}
