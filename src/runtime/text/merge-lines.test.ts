/*
 * Checks how two edits of one original come together: line by line, then word by word within a
 * line, then where they can't be joined. Rows give the original, the own text and the other one.
 * Swapping the last two would change some results, since the own text wins conflicts and its
 * additions stand behind the other's.
 */
import { expect, test } from 'vitest';
import { joinTexts, mergeLines } from './merge-lines.ts';

// An insertion and a change at one place stay apart: x is added before b while the other turns b
// into z, so both survive.
test.each([
  ['one side alone', 'a b c', 'a b c', 'a x c d', 'a x c d'],
  ['different lines', 'a b c', 'x b c', 'a b z', 'x b z'],
  ['the same line', 'a b c', 'a x c', 'a y c', 'a x c'],
  ['lines added at the same end', 'a b', 'a b x', 'a b y', 'a b y x'],
  ['the same line added by both', 'a b', 'a b x', 'a b x', 'a b x'],
  ['a line that one changes and the other removes', 'a b c', 'a x c', 'a c', 'a x c'],
  ['all removed by one', 'a b', '', 'a b x', 'x'],
  ['a line added before one that the other changes', 'a b', 'a x b', 'a z', 'a x z'],
  ['some lines removed of which the other changes one', 'a b c d', 'a b x d', 'a d', 'a x d'],
])('%s: of %j come %j and %j', (_, original, own, other, expected) => {
  // Each letter becomes a line. The result is trimmed because an emptied own text still leaves
  // line breaks, which would stand before x.
  const toText = (words: string) => words.replaceAll(' ', '\n');
  expect(mergeLines(toText(original), toText(own), toText(other)).trim()).toBe(toText(expected));
});

// What both added alike stands once: A. is in both texts, so only B. follows it.
test.each([
  [
    'other words of a line',
    'The plan is good.',
    'A plan is good.',
    'The plan is very good.',
    'A plan is very good.',
  ],
  [
    'what the other goes on with',
    'One.',
    'One. Mine.',
    'One. Mine.\n\nYours.',
    'One. Mine.\n\nYours.',
  ],
  ['a sentence of each', 'One.', 'One. Mine.', 'One. Yours.', 'One. Yours. Mine.'],
  [
    'sentences that begin with the same word',
    'One.',
    'One. The road is long.',
    'One. The sea is near.',
    'One. The sea is near. The road is long.',
  ],
  [
    'a sentence before one that is being written',
    'One. Th',
    'One. The',
    'One. Two is here. Th',
    'One. Two is here. The',
  ],
  ['a sentence that both had before', 'One.', 'One.\n\nA.\n\nB.', 'One.\n\nA.', 'One.\n\nA.\n\nB.'],
  [
    'lines of which one has become a part',
    'One two.\n\nThree four.\n\nFive.',
    'One two.\nThree four.\n\nFive.',
    'One two.\n\nThree and four.\n\nFive.',
    'One two.\nThree and four.\n\nFive.',
  ],
  [
    'a paragraph that one has made two of, and the other has gone on with',
    'One two three.',
    'One two three. Four.',
    'One\n\ntwo three.',
    'One\n\ntwo three. Four.',
  ],
  [
    'languages without spaces',
    '私は学生です。',
    '私は良い学生です。',
    '私は学生です。晴れ。',
    '私は良い学生です。晴れ。',
  ],
])('%s are joined', (_, original, own, other, text) => {
  expect(joinTexts(original, own, other)).toEqual({ text, isWhole: true });
});

// In the second row, one removes "three" and the other adds "four" right behind it: neighbouring
// changes clash too.
test.each([
  ['Plan', 'Plan of the office', 'Plan from home'],
  ['One two three', 'One two', 'One two three four'],
  ['One. Two', 'One.\n\nTwo', 'Yours\n\nOne. Two three'],
])('the same words changed by both make no sentence: %s', (original, own, other) => {
  // The own text stands as it is, so even the separate line "Yours" is lost.
  expect(joinTexts(original, own, other)).toEqual({ text: own, isWhole: false });
});
