/*
 * Checks the line diff first on small drawn examples, then on random texts. Each diff is drawn as
 * short strings, so that numbers, kinds and order are compared at once. The random part needs no
 * expected diffs: it rebuilds both texts from the result and compares the number of kept lines
 * with a plain computation of its own.
 */
import { expect, test } from 'vitest';
import { collapseUnchangedLines, computeLineDiff, type DiffLine } from './line-diff.ts';

const signs = { added: '+', removed: '-', unchanged: ' ', separator: '…' };
const draw = (lines: readonly DiffLine[]) =>
  lines.map(
    ({ type, text, oldLineNumber, newLineNumber }) =>
      `${oldLineNumber ?? ''}/${newLineNumber ?? ''}${signs[type]}${text}`,
  );

test.each([
  ['a\nb\nc\n', 'a\nB\nc\n', ['1/1 a', '2/-b', '/2+B', '3/3 c']],
  ['a\nb', 'b\nc', ['1/-a', '2/1 b', '/2+c']],
  ['', 'a\n\nb', ['/1+a', '/2+', '/3+b']],
])('%j became %j', (before, after, expected) => {
  const { lines, hasDifferences } = computeLineDiff(before, after);
  expect(draw(lines)).toEqual(expected);
  expect(hasDifferences).toBe(true);
});

test('other line breaks are no difference', () => {
  expect(computeLineDiff('a\r\nb\r\n', 'a\nb')).toMatchObject({ hasDifferences: false });
});

test('of a long text the surroundings of each change stay', () => {
  const before = Array.from({ length: 41 }, (_, index) => `line ${index + 1}`);
  const { lines } = computeLineDiff(before.join('\n'), before.with(20, 'new').join('\n'));
  expect(draw(collapseUnchangedLines(lines, 3))).toEqual([
    '/…',
    ...[18, 19, 20].map((number) => `${number}/${number} line ${number}`),
    '21/-line 21',
    '/21+new',
    ...[22, 23, 24].map((number) => `${number}/${number} line ${number}`),
    '/…',
  ]);
});

test('every difference leads from one text to the other, by the fewest lines', () => {
  let seed = 7;
  const random = (limit: number) => {
    // The fixed seed gives the same texts on every run, so a failure can be repeated. The product
    // stays far below 2 ** 53 and is therefore exact.
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % limit;
  };
  // Only five different lines, so that many repeat and there are several ways to match them.
  const text = (length: number) => Array.from({ length }, () => 'abcde'.charAt(random(5)));
  for (let round = 0; round < 300; round += 1) {
    const before = text(random(14));
    const after = text(random(14));
    const { lines } = computeLineDiff(before.join('\n'), after.join('\n'));
    // Without the added lines, the old text must remain, in its order.
    expect(textsOf(lines, 'added')).toEqual(before);
    expect(textsOf(lines, 'removed')).toEqual(after);
    const kept = lines.filter(({ type }) => type === 'unchanged');
    expect(kept).toHaveLength(longestCommonLength(before, after));
  }
  // Beyond what is searched thoroughly.
  const before = text(6000);
  const after = text(5000);
  const { lines } = computeLineDiff(before.join('\n'), after.join('\n'));
  expect(textsOf(lines, 'added')).toEqual(before);
  expect(textsOf(lines, 'removed')).toEqual(after);
});

function textsOf(lines: readonly DiffLine[], without: DiffLine['type']): string[] {
  return lines.filter(({ type }) => type !== without).map(({ text }) => text);
}

/**
 * After each line of one text, row[n] is the longest common length of the lines so far and the
 * first n of the other. For "a", "b" against "b", "c" the rows are 0 0 0, then 0 1 1, which gives
 * 1.
 */
function longestCommonLength(one: readonly string[], other: readonly string[]): number {
  let row = new Array<number>(other.length + 1).fill(0);
  for (const line of one) {
    const next = [0];
    for (const [index, otherLine] of other.entries()) {
      const best = Math.max(row[index + 1] ?? 0, next[index] ?? 0);
      next.push(line === otherLine ? (row[index] ?? 0) + 1 : best);
    }
    row = next;
  }
  return row.at(-1) ?? 0;
}
