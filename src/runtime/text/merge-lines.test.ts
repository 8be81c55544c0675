import { expect, test } from 'vitest';
import { mergeLines } from './merge-lines.ts';

test.each([
  ['one side alone', 'a b c', 'a b c', 'a x c d', 'a x c d'],
  ['different lines', 'a b c', 'x b c', 'a b z', 'x b z'],
  ['the same line', 'a b c', 'a x c', 'a y c', 'a x c'],
  ['lines added at the same end', 'a b', 'a b x', 'a b y', 'a b y x'],
  ['the same line added by both', 'a b', 'a b x', 'a b x', 'a b x'],
  ['a line that one changes and the other removes', 'a b c', 'a x c', 'a c', 'a x c'],
  ['all removed by one', 'a b', '', 'a b x', 'x'],
])('%s: of %j come %j and %j', (_, original, own, other, expected) => {
  const toText = (words: string) => words.replaceAll(' ', '\n');
  expect(mergeLines(toText(original), toText(own), toText(other)).trim()).toBe(toText(expected));
});
