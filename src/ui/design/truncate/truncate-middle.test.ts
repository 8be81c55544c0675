/*
 * Checks the cutting with a made-up measure, so that the expected texts follow from plain
 * arithmetic and no font matters.
 */
import { expect, it } from 'vitest';
import { truncateMiddle } from './truncate-middle.ts';

/** Every character that people see is 10 pixels wide. */
const segmenter = new Intl.Segmenter();
const measure = (text: string) => [...segmenter.segment(text)].length * 10;

/**
 * Several code points joined into one visible character, so it counts as 10 pixels.
 */
const family = '👩‍👩‍👧‍👦';

// For "ab…fgh", 60 of 80 pixels suggest keeping 6 characters, but with the ellipsis these take 70.
// Keeping 5 takes 60, within the allowance of 61.
it.each<[string, string, number, number, string]>([
  ['keeps what fits, with a pixel to spare', 'abcdef', 59, 0.5, 'abcdef'],
  ['cuts in the middle, the smaller half first', 'abcdefgh', 60, 0.5, 'ab…fgh'],
  ['cuts at the start', 'abcdefgh', 60, 0, '…defgh'],
  ['cuts at the end', 'abcdefgh', 60, 1, 'abcde…'],
  ['never cuts two characters', 'ab', 5, 0.5, 'ab'],
  ['tries no fewer than two characters', 'abcdefgh', 20, 0.5, 'a…h'],
  ['leaves the ellipsis alone where nothing fits', 'abcdefgh', 5, 0.5, '…'],
  ['keeps an emoji whole', `${family}bcdefg${family}`, 40, 0.5, `${family}…g${family}`],
])('%s', (_, text, width, location, expected) => {
  expect(truncateMiddle({ text, width, location, measure })).toBe(expected);
});
