import type { Chapter } from '../media/chapters.ts';

export interface SpokenSegment {
  text: string;
  /** Seconds from the start of the film. */
  startTime?: number | undefined;
}

/** A place in what is said in a film, or in what is told of its chapters. */
export interface TranscriptMatch {
  itemType: 'transcript' | 'chapter';
  /** The place among the segments, or among the chapters. */
  itemIndex: number;
  /** Characters from the start of the text. */
  matchIndex: number;
  matchLength: number;
  /** Of a chapter without a title the summary stands in its place. */
  chapterField?: 'title' | 'summary';
}

interface SearchedFilm {
  transcript: readonly SpokenSegment[];
  chapters: readonly Chapter[];
}

/** Shorter words are everywhere. */
const minLength = 3;

/** Where a text stands, also within words. */
export function searchTranscriptAndChapters({
  query,
  ...film
}: SearchedFilm & { query: string }): TranscriptMatch[] {
  if (query.length < minLength) return [];
  return inOrder(findEverywhere(query.toLowerCase(), film), film);
}

/** Where these words stand. Matches that overlap are one. */
export function searchTranscriptTerms({
  terms,
  ...film
}: SearchedFilm & { terms: readonly string[] }): TranscriptMatch[] {
  const matches = terms
    .filter((term) => term.length >= minLength)
    .flatMap((term) => findEverywhere(term.toLowerCase(), film, isWholeWord));
  const merged: TranscriptMatch[] = [];
  for (const match of inOrder(matches, film)) {
    const last = merged.at(-1);
    const isSamePlace =
      last?.itemType === match.itemType &&
      last.itemIndex === match.itemIndex &&
      last.chapterField === match.chapterField;
    if (isSamePlace && match.matchIndex <= endOf(last)) {
      last.matchLength = Math.max(endOf(last), endOf(match)) - last.matchIndex;
    } else merged.push({ ...match });
  }
  return merged;
}

const endOf = ({ matchIndex, matchLength }: TranscriptMatch) => matchIndex + matchLength;

type Accept = (text: string, start: number, length: number) => boolean;

function findEverywhere(
  term: string,
  { transcript, chapters }: SearchedFilm,
  isAccepted: Accept = () => true,
): TranscriptMatch[] {
  const findIn = (text: string, place: Omit<TranscriptMatch, 'matchIndex' | 'matchLength'>) =>
    occurrences(text.toLowerCase(), term, isAccepted).map((matchIndex) => ({
      ...place,
      matchIndex,
      matchLength: term.length,
    }));
  return [
    ...chapters.flatMap(({ title, fullSummaryText = '' }, itemIndex) => {
      const place = { itemType: 'chapter' as const, itemIndex };
      return title
        ? [
            ...findIn(title, { ...place, chapterField: 'title' }),
            ...findIn(fullSummaryText, { ...place, chapterField: 'summary' }),
          ]
        : findIn(fullSummaryText, { ...place, chapterField: 'title' });
    }),
    ...transcript.flatMap(({ text }, itemIndex) =>
      findIn(text, { itemType: 'transcript', itemIndex }),
    ),
  ];
}

function occurrences(text: string, term: string, isAccepted: Accept): number[] {
  const found: number[] = [];
  for (let at = text.indexOf(term); at >= 0; at = text.indexOf(term, at + 1)) {
    if (isAccepted(text, at, term.length)) found.push(at);
  }
  return found;
}

function isWholeWord(text: string, start: number, length: number): boolean {
  const isLetter = (character = '') => /^[a-z0-9]$/i.test(character);
  return !isLetter(text[start - 1]) && !isLetter(text[start + length]);
}

/** As the film goes on. At the same time chapters come first. */
function inOrder(
  matches: readonly TranscriptMatch[],
  { transcript, chapters }: SearchedFilm,
): TranscriptMatch[] {
  const timeOf = ({ itemType, itemIndex }: TranscriptMatch) =>
    (itemType === 'chapter' ? chapters : transcript)[itemIndex]?.startTime ?? 0;
  const rankOf = ({ itemType }: TranscriptMatch) => (itemType === 'chapter' ? 0 : 1);
  return matches.toSorted(
    (a, b) => timeOf(a) - timeOf(b) || rankOf(a) - rankOf(b) || a.matchIndex - b.matchIndex,
  );
}
