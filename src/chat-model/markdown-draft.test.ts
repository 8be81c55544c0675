/*
 * Checks how a draft is split into title and body, and how its name loses the markdown.
 */
import { expect, test } from 'vitest';
import { getDraftTitle, splitTitleAndBody } from './markdown-draft.ts';

test.each([
  ['## Plan\n\nFirst\n\nSecond\n', { title: 'Plan', body: 'First\n\nSecond' }],
  ['Plan', { title: 'Plan', body: '' }],
  [' | a | b |\n| c | d |', { title: '', body: ' | a | b |\n| c | d |' }],
])('%j has its title in the first line, unless that is a table', (markdown, expected) => {
  expect(splitTitleAndBody(markdown)).toEqual(expected);
});

// The third case starts with an empty line, which must be skipped, or the name would be empty.
test.each([
  ['**Subject:** Re: [Name] \\& co\n\nText', 'Subject: Re: [Name] & co'],
  ['- One _item_\n- Two', 'One item'],
  ['\n## The `x` of [a plan](https://a.example)', 'The x of a plan'],
  ['2 * 3 = snake_case', '2 * 3 = snake_case'],
])('the name of %j', (markdown, name) => {
  expect(getDraftTitle(markdown)).toBe(name);
});
