/*
 * Checks choosing and moving on six one-letter keys, with results joined to strings.
 */
import { expect, it } from 'vitest';
import { moveRows } from './move-rows.ts';
import { chooseRow, noRangeStart } from './row-selection.ts';

const keys = [...'abcdef'];

it('a range takes the place of the one before, and leaves what was chosen alone', () => {
  let selected: ReadonlySet<string> = new Set('f');
  let start = noRangeStart;
  const choose = (key: string, isRange = false) => {
    ({ selected, start } = chooseRow({ selected, keys, key, start, isRange }));
    return [...selected].sort().join('');
  };
  // Without an anchor even a range choice only toggles its row, which becomes the anchor.
  expect(choose('b', true)).toBe('bf');
  expect(choose('d', true)).toBe('bcdf');
  // From anchor b the old range loses c and d, then a comes in.
  expect(choose('a', true)).toBe('abf');
  expect(choose('a')).toBe('bf');
  expect(choose('c', true)).toBe('abcf');
});

// Places count the rows before any is taken out.
it.each([
  ['ab', 0, 'abcdef'],
  ['ab', 4, 'cdabef'],
  ['bd', 6, 'acefbd'],
  ['x', 3, 'abcxdef'],
])('moves %s to place %i: %s', (moved, index, expected) => {
  expect(moveRows(keys, [...moved], index).join('')).toBe(expected);
});
