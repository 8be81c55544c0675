/*
 * Checks that only the last operator is replaced, that one blank follows it, and that an
 * ideographic space before it survives.
 */
import { expect, test } from 'vitest';
import { completeFilter } from './complete-filter.ts';

test.each([
  ['plan from:an', 'plan from:ann@acme.example '],
  ['from:an ', 'from:ann@acme.example '],
  ['予算\u3000from:', '予算\u3000from:ann@acme.example '],
])('%j becomes %j', (text, expected) => {
  const email = 'ann@acme.example';
  expect(completeFilter(text, { id: email, type: 'person', parameters: { email } })).toBe(expected);
});
