/*
 * Checks that readJsonIn finds JSON in a fence, between sentences or alone, and throws otherwise.
 */
import { expect, test } from 'vitest';
import { readJsonIn } from './json-in.ts';

test.each([
  ['So:\n```json\n[1]\n``` Good?', [1]],
  ['It is [1, [2]] then', [1, [2]]],
  [' {"actions": [1, 2]} ', { actions: [1, 2] }],
  ['Here: {"actions": [1]}. Anything else?', { actions: [1] }],
])('the JSON in %j', (text, value) => {
  expect(readJsonIn(text)).toEqual(value);
});

test('without any it fails', () => {
  // "[1] or [2]" runs from the first bracket to the last, which is no JSON.
  for (const text of ['Sorry', '[1] or [2]', '']) expect(() => readJsonIn(text)).toThrow();
});
