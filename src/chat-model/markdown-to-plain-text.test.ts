import { expect, test } from 'vitest';
import { markdownToPlainText } from './markdown-to-plain-text.ts';

test.each([
  [
    'Ready **soon**. [1]\n\nNext:\n\n1. Test `it`\n2. Ship it',
    'Ready soon. Next: · Test it · Ship it',
  ],
  ['## Plan\n> See [the notes](https://docs.example/a) - or ask', 'Plan See the notes or ask'],
  ['*Soft* and _thin_: ![A map](a.png) of buoy_2_north', 'Soft and thin: A map of buoy_2_north'],
  ['```ts\nlet depth = 3;\n```\nDone', 'let depth = 3; Done'],
])('%j is shown as plain text', (preview, text) => {
  expect(markdownToPlainText(preview)).toBe(text);
});
