/*
 * Runs both transcript searches over one small film and compares the matches in order, each
 * written as a short string of item type, item index, chapter field, start and length.
 */
import { expect, it } from 'vitest';
import { searchTranscriptAndChapters, searchTranscriptTerms } from './transcript-search.ts';

const transcript = ['aaaa', 'the cat sat', 'concatenate', 'a black cat nap'].map((text, index) => ({
  text,
  startTime: index * 10,
}));
const chapters = [
  { episodeIndex: 0, startTime: 10, title: 'Cats', fullSummaryText: 'All about one cat' },
  { episodeIndex: 1, startTime: 30, fullSummaryText: 'The cat again' },
];
/**
 * Transcript matches have no chapter field, which leaves two spaces in a row; the replacement
 * makes them one.
 */
const brief = (matches: ReturnType<typeof searchTranscriptTerms>) =>
  matches.map(({ itemType, itemIndex, matchIndex, matchLength, chapterField = '' }) =>
    [itemType[0], itemIndex, chapterField, matchIndex, matchLength].join(' ').replace('  ', ' '),
  );

it('a typed text is found everywhere, from three letters on', () => {
  const search = (query: string) =>
    brief(searchTranscriptAndChapters({ query, transcript, chapters }));
  expect(search('ca')).toEqual([]);
  // Typed matches may overlap: the text of four letters holds the query at 0 and at 1.
  expect(search('AAA')).toEqual(['t 0 0 3', 't 0 1 3']);
  // At 10 seconds the chapter comes before the segment. The untitled chapter's summary counts as
  // its title.
  expect(search('cat')).toEqual([
    'c 0 title 0 3',
    'c 0 summary 14 3',
    't 1 4 3',
    't 2 3 3',
    'c 1 title 4 3',
    't 3 8 3',
  ]);
});

it('marked words are found whole; what overlaps is one', () => {
  const search = (...terms: string[]) =>
    brief(searchTranscriptTerms({ terms, transcript, chapters: [] }));
  expect(search('cat', 'at')).toEqual(['t 1 4 3', 't 3 8 3']);
  // The first term covers 2 to 11 and the second 8 to 15, so the merged match starts at 2 and is
  // 13 long.
  expect(search('black cat', 'cat nap')).toEqual(['t 3 2 13']);
});
