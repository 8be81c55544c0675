/*
 * Checks that markdown becomes one readable line by default, and that lines and brackets stay on
 * request.
 */
import { expect, test } from 'vitest';
import { markdownToPlainText } from './markdown-to-plain-text.ts';

// Brackets with numbers or a hex id go as citations, but [Draft] and the index in `argv[2]` stay.
// Bold text and links that are cut off lose their marks too.
test.each([
  [
    'Ready **soon**. [1]\n\nNext:\n\n1. Test `it`\n2. Ship it',
    'Ready soon. Next: · Test it · Ship it',
  ],
  [
    '## Plan\n> See [the notes](https://docs.example/a_(b)) - or ask',
    'Plan See the notes - or ask',
  ],
  [
    '*Soft* and _not_ thin: ![A map](a.png) of buoy_2_north',
    'Soft and not thin: A map of buoy_2_north',
  ],
  ['```ts\nlet depth = list[3];\n```\nDone', 'let depth = list[3]; Done'],
  ['Call `argv[2]` [1, 2], 2 * 3 [a1b2c3d4] [Draft]', 'Call argv[2], 2 * 3 [Draft]'],
  ['| Area | Now |\n| --- | ---: |\n| Lake | **3** |', 'Area Now Lake 3'],
  ['- [x] Done\n- [ ] Open\n\n---\n\nThe **en', 'Done · Open The en'],
  ['See [the plan](https://exa', 'See the plan'],
  ['10<sup>3</sup> m of H<sub>2</sub>O', '10³ m of H₂O'],
  [String.raw`**Sum:** 2**3 + x**4 in C:\Users\.a`, String.raw`Sum: 2**3 + x**4 in C:\Users\.a`],
])('%j is shown as plain text', (markdown, text) => {
  expect(markdownToPlainText(markdown)).toBe(text);
});

test('lines and brackets stay for who has room for them', () => {
  const markdown = 'A **bold** plan [1]\n\n## Decided\n- 2 - 1 = 1\n1. `run` it';
  expect(markdownToPlainText(markdown, { keepsLines: true, keepsBrackets: true })).toBe(
    'A bold plan [1]\n\nDecided\n2 - 1 = 1\n1. run it',
  );
});

// Nearly 600,000 characters with asterisks that open nothing: a pattern that searched the rest of
// the line from each of them would take quadratic time.
test('a long line of products is read without delay', () => {
  const line = 'x*y*z '.repeat(100_000).trim();
  expect(markdownToPlainText(line)).toBe(line);
});
