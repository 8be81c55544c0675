/*
 * Checks that short words share a line up to the limit, overlong ones are cut and an empty name
 * gives no lines.
 */
import { expect, it } from 'vitest';
import { wrapName } from './wrap-name.ts';

it.each([
  ['Northern Utilities', 12, ['Northern', 'Utilities']],
  ['A plan for it', 8, ['A plan', 'for it']],
  ['Donaudampfschiff', 6, ['Donaud', 'ampfsc', 'hiff']],
  ['', 6, []],
])('%j on lines of %i letters is %j', (name, letters, lines) => {
  expect(wrapName(name, letters)).toEqual(lines);
});
