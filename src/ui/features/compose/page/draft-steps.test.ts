/*
 * Checks that a draft grows from its unchanged beginning to the full new text, with the unchanged
 * end in place from the first word.
 */
import { expect, test } from 'vitest';
import { takeSteps, toDraftSteps } from './draft-steps.ts';

test.each([
  ['', '# Plan\n\nOne two'],
  ['# Plan\n\nOne\n\nLast', '# Plan\n\nOne changed here\n\nLast'],
  ['# Plan\n\nOne', '# Plan\n\nOne\n\nMore words'],
  ['# Plan\n\nOne\n\nTwo', '# Plan\n\nTwo'],
])('from %j the draft grows word by word into %j', (from, to) => {
  const steps = toDraftSteps(from, to);
  const texts = Array.from({ length: steps.written.length + 1 }, (_, n) => takeSteps(steps, n));
  // Runs of newlines are folded first: when "One" is removed before "Two", the kept parts join
  // with four newlines.
  expect(texts.at(-1)?.replace(/\n{3,}/g, '\n\n')).toBe(to);
  for (const text of texts) expect(text.startsWith(steps.before)).toBe(true);
});

test('paragraphs that stay are there from the beginning', () => {
  const steps = toDraftSteps('# A\n\nOne\n\nLast', '# A\n\nNew words\n\nLast');
  expect(takeSteps(steps, 1)).toMatch(/^# A\n\nNew\s+Last$/);
});
