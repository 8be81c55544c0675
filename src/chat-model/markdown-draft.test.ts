import { expect, test } from 'vitest';
import { splitTitleAndBody } from './markdown-draft.ts';

test.each([
  ['## Plan\n\nFirst\n\nSecond\n', { title: 'Plan', body: 'First\n\nSecond' }],
  ['Plan', { title: 'Plan', body: '' }],
  [' | a | b |\n| c | d |', { title: '', body: ' | a | b |\n| c | d |' }],
])('%j has its title in the first line, unless that is a table', (markdown, expected) => {
  expect(splitTitleAndBody(markdown)).toEqual(expected);
});
