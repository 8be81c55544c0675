/*
 * Checks that markdown of an answer shrinks to one plain line.
 */
import { expect, test } from 'vitest';
import { toPlainPreview } from './plain-preview.ts';

// The hyphen before "or" goes too, since whitespace stands on both sides.
test.each([
  [
    'Ready **soon**. [1]\n\nNext:\n\n1. Test `it`\n2. Ship it',
    'Ready soon. Next: · Test it · Ship it',
  ],
  ['## Plan\n> See [the notes](https://docs.example/a) - or ask', 'Plan See the notes or ask'],
])('%j is shown as plain text', (preview, text) => {
  expect(toPlainPreview(preview)).toBe(text);
});
