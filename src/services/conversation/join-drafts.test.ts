/*
 * Checks that joinDrafts keeps what both sides have written on top of a common original, while a
 * line that one side replaced stays gone.
 */
import { expect, test } from 'vitest';
import { joinDrafts } from './join-drafts.ts';

test.each([
  ['the same words', 'Who', 'Who comes', 'Who pays', 'Who comes\n\nWho pays'],
  [
    'a word of a draft that was written anew',
    'One.\n\nTwo.\n\nThree.',
    'One.\n\nTwo.\n\nThree or four.',
    'Another.',
    'Another.\n\nThree or four.',
  ],
])('%s: both are there, and nothing that was replaced', (_, original, own, other, joined) => {
  expect(joinDrafts(original, own, other)).toBe(joined);
});
