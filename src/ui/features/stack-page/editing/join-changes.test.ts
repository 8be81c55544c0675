/*
 * Runs `joinChanges` through a table: each row has a title, the text begun with, what the user
 * typed, what is stored now, and the joined text that should come out.
 */
import { expect, test } from 'vitest';
import { joinChanges } from './join-changes.ts';

test.each([
  ['only the user has written', 'A', 'A B', 'A', 'A B'],
  ['both have written where there was nothing', '', 'Mine', 'Theirs', 'Mine\nTheirs'],
  [
    'both have changed one line',
    'Plan',
    'Plan of May',
    'Plan of June',
    'Plan of May\nPlan of June',
  ],
  ['each has changed a line of their own', 'A\nB', 'A1\nB', 'A\nB2', 'A1\nB2'],
  ['the same was written by both', 'A', 'B', 'B', 'B'],
  ['the others have taken it away', 'A', 'A B', '', 'A B'],
])('%s', (_, original, typed, stored, expected) => {
  expect(joinChanges(original, typed, stored)).toBe(expected);
});
