/*
 * Pins down how the two checks differ: `requireValue` lets '' through, `requireNonEmpty` doesn't.
 */
import { expect, test } from 'vitest';
import { requireNonEmpty, requireValue } from './present-values.ts';

test('a missing value is named', () => {
  expect(requireValue('', 'title')).toBe('');
  expect(() => requireValue(null, 'title')).toThrow(new Error('Missing title'));
});

// `{ a: undefined }` counts as filled because its keys are counted, whatever they hold.
test.each([0, false, 'a', [0], { a: undefined }])('%o is not empty', (value) => {
  expect(requireNonEmpty(value, 'field')).toBe(value);
});

test.each([null, undefined, '', [], {}])('%o is empty', (value) => {
  expect(() => requireNonEmpty(value, 'field')).toThrow(new Error('Empty field'));
});
