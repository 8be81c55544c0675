/*
 * Joins the pieces of one mixed value and checks that they parse to what `JSON.stringify` gives.
 */
import { expect, test } from 'vitest';
import { jsonPieces } from './json-pieces.ts';

test('a long value comes in short pieces of the usual JSON', () => {
  const value = {
    nothing: undefined,
    empty: [{}, [], '', null],
    odd: [undefined, () => 0, Number.NaN, new Date(0), new Set([1])],
    // An odd offset puts the cuts between the halves of characters.
    text: `"${'😀\n'.repeat(99_999)}`,
    records: Array.from({ length: 3_000 }, (_, id) => ({ id, name: `Nº ${id}`, tags: ['a'] })),
  };

  const pieces = [...jsonPieces(value)];

  expect(JSON.parse(pieces.join(''))).toEqual(JSON.parse(JSON.stringify(value)));
  // Up to 65,535 collected characters can precede a slice of 65,536, whose line breaks double:
  // about 153,000 in all.
  expect(Math.max(...pieces.map(({ length }) => length))).toBeLessThan(200_000);
});
