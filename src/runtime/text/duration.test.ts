/*
 * Checks that fractions of a second are dropped and hours appear only from 3600 seconds.
 */
import { expect, test } from 'vitest';
import { formatDuration } from './duration.ts';

test.each([
  [0, '00:00'],
  [59.9, '00:59'],
  [3599, '59:59'],
  [3600, '01:00:00'],
  [360_000, '100:00:00'],
])('%d seconds are %s', (seconds, text) => {
  expect(formatDuration(seconds)).toBe(text);
});
