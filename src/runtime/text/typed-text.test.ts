/*
 * Pins what blank, missing and unfinished input gives, beside the plain cases of trimming and of
 * taking the last word.
 */
import { expect, test } from 'vitest';
import { getLastWord, trimToNull } from './typed-text.ts';

test('blanks count as nothing', () => {
  expect([' a b ', ' \n', '', undefined].map(trimToNull)).toEqual(['a b', null, null, null]);
});

test('after a space a new word begins', () => {
  expect(['two words', 'one', 'one ', ''].map(getLastWord)).toEqual(['words', 'one', '', '']);
});
