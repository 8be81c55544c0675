/*
 * Cuts a text of 450 lines, one of them far too long for a single block, and checks the blocks
 * that come out.
 */
import { expect, test } from 'vitest';
import { splitIntoBlocks } from './text-blocks.ts';

test('a text stays whole, and its lines keep their numbers', () => {
  const lines = Array.from({ length: 450 }, (_, index) => `Line ${index + 1}\n`);
  // Each emoji takes two code units, so this line has 60,003 with its end: three pieces of 20,000
  // and one of 3. The first isn't marked as continued, the other three are.
  lines[300] = `${'😀'.repeat(30_001)}\n`;
  const blocks = splitIntoBlocks(lines.join(''));
  expect(blocks.map(({ text }) => text).join('')).toBe(lines.join(''));
  expect(blocks.every(({ text }) => text.isWellFormed())).toBe(true);
  for (const { text, firstLine, isContinued } of blocks) {
    if (!isContinued)
      expect(lines[firstLine - 1]?.startsWith(text.split('\n')[0] ?? '')).toBe(true);
  }
  expect(blocks.filter(({ isContinued }) => isContinued)).toHaveLength(3);
  expect(splitIntoBlocks('')).toEqual([]);
});
