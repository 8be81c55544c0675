/*
 * Checks the steps that ready a growing answer for drawing: cutting it into blocks, closing marks
 * that are still open, limiting nested quotes and lists, and refusing text with too many marks.
 * Each is called directly with strings, so nothing is rendered here.
 */
import { expect, it } from 'vitest';
import { completeMarkdown } from './complete-markdown.ts';
import { hasTooManyMarks } from './has-too-many-marks.ts';
import { limitNesting } from './limit-nesting.ts';
import { splitMarkdownBlocks } from './split-blocks.ts';

it('parts what has ended from what may still grow', () => {
  // The blank lines within the list and within the fence must not cut: an indented line, a further
  // item and an open fence all hold their block together.
  const parts = [
    '# Head\n\n',
    'Text with\na second line.\n\n',
    '1. one\n\n   more of one\n\n2. two\n\n',
    'After the list.\n\n',
    '```ts\nconst a = 1;\n\n# no head\n```\n\n',
    '| a | b |\n| --- | --- |\n| 1 | 2 |\n\n',
    'End',
  ];
  // Parts keep their trailing blank lines, so that joined they give the text again.
  expect(splitMarkdownBlocks(parts.join(''))).toEqual(parts);
  // A definition at the end serves the whole text.
  const linked = 'See [it][1].\n\nMore.\n\n[1]: https://example.com';
  expect(splitMarkdownBlocks(linked)).toEqual([linked]);
});

// Each pair is the text so far and what is drawn for it. Open marks get their end, a half-written
// link or citation loses its brackets, and code in an open fence stays untouched.
it.each([
  ['**bold wo', '**bold wo**'],
  ['**bold*', '**bold**'],
  ['a *soft wo', 'a *soft wo*'],
  ['5 * 3', '5 * 3'],
  ['call `fn(a', 'call `fn(a`'],
  ['a `', 'a '],
  ['see [the pl', 'see'],
  ['see [the plan](https://exa', 'see the plan'],
  ['proved [1', 'proved'],
  ['proved [1]', 'proved [1]'],
  // Would make a heading of the line before.
  ['Text\n-', 'Text'],
  ['Text\n--', 'Text'],
  ['Text\n- item', 'Text\n- item'],
  ['| a | b |', '| a | b |\n| --- | --- |'],
  ['| a | b |\n| -', '| a | b |\n| --- | --- |'],
  ['| a |\n| --- |\n| **1', '| a |\n| --- |\n| **1**'],
  ['```ts\nconst a = **', '```ts\nconst a = **'],
])('reads %j as %j while it grows', (text, completed) => {
  expect(completeMarkdown(text)).toBe(completed);
});

it('keeps quotes and lists within each other to what can be read, and all words', () => {
  const usual = '> > - 1. Nested\n- - a';
  expect(limitNesting(usual)).toBe(usual);
  // Sixteen signs stay. The space after the last one belongs to "Deep", hence fifteen with a space
  // and one without.
  expect(limitNesting(`${'> '.repeat(3000)}Deep`)).toBe(`${'> '.repeat(15)}> Deep`);
  expect(limitNesting(`${'- '.repeat(3000)}Deep`)).toBe(`${'- '.repeat(15)}- Deep`);
  const inItem = '10. Item\n\n    ';
  expect(limitNesting(`${inItem}${'>'.repeat(3000)}Deep`)).toBe(`${inItem}${'>'.repeat(16)}Deep`);
});

it('tells a paragraph whose marks would hold the page from code and tables that have many', () => {
  for (const mark of ['[a](', '~a', '*a**b\n'])
    expect(hasTooManyMarks(mark.repeat(30_000))).toBe(true);
  const code = `Text\n\`\`\`\n${'[1],'.repeat(2000)}\n\`\`\``;
  const table = '| [a](b) | *c* |\n'.repeat(2000);
  for (const usual of [code, table]) expect(hasTooManyMarks(usual)).toBe(false);
});
