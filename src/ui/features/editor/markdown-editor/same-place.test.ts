/*
 * Pins down where a caret lands once its text has been replaced, and where a change between two
 * texts ends.
 */
import { expect, test } from 'vitest';
import { findChangeEnd, findSamePlace } from './same-place.ts';

// A word that is gone leaves the place where it stood: without "Gone all. " the caret falls to 6,
// between both "Keep.".
test.each([
  ['One. Two|.', 'Zero. One. Two|.'],
  ['One| . Two.', 'One| . Two. Three.'],
  ['A a. Same he|re. B b. Same here. C', 'Aaa. Same he|re. Bbb. Same here. Cc'],
  ['A a. Same here. B b. Same he|re. C', 'Aaa. Same here. Bbb. Same he|re. Cc'],
  ['Long. The depth is 31 m|etres now. End', 'Short. Depth is 31 m|etres. The end.'],
  ['Keep. Gone| all. Keep.', 'Keep. |Keep.'],
  ['abc|', '|'],
  ['The pl|', 'The plan of Anna. The pl|'],
  ['The plan|', 'The plan of Anna.\nThe plan|'],
  ['One. Two |\nEnd', 'One. Twice.\nOne. Two |\nEnd.'],
  ['One old| way', 'One cold| way'],
  ['計画は|', '計画はよい。計画は|'],
])('%j is found again in %j', (before, after) => {
  // The bar's index is the place only because each text holds one bar: 'abc|' gives 'abc' and 3.
  const [text, place] = [before.replace('|', ''), before.indexOf('|')];
  expect(findSamePlace(text, place, after.replace('|', ''))).toBe(after.indexOf('|'));
});

// Letters counted at the start don't count again at the end: 'aaa' and 'aa' share 2, leaving 0, so
// 2 - 0 = 2.
test('a change ends where the texts are the same again', () => {
  expect(findChangeEnd('a b d', 'a b c d')).toBe(6);
  expect(findChangeEnd('aaa', 'aa')).toBe(2);
});
