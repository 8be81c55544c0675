/*
 * Checks that `writeLine` and `readLine` agree: runs of formatted text are written as markdown,
 * read again and compared letter by letter. Two tables then fix each direction by itself, the
 * exact signs for given runs and the runs found in given markdown. The round trip alone wouldn't
 * notice signs that are odd but readable.
 */
import { expect, test } from 'vitest';
import { type Format, formatTags, joinAlike, type Run } from '#runtime/text/markdown/line-runs.ts';
import { readLine } from '#runtime/text/markdown/read-line.ts';
import { writeLine } from './write-line.ts';

/** Every letter with its formats and its link. Formats of spaces can't be seen, and may end before them. */
function tell(runs: readonly Run[]): string {
  // Joined first, so that it doesn't matter where one run is divided into two alike.
  return joinAlike(runs)
    .flatMap(({ text, formats, link }) =>
      [...text].map((letter) => {
        const isBlank = !letter.trim() && !formats.has('code');
        // Sorted, as a set keeps the order of insertion: a "b" in italic and bold gives "bbold
        // italic" either way.
        return `${letter}${isBlank ? '' : [...formats].sort().join(' ')}${link?.url ?? ''}`;
      }),
    )
    .join('|');
}

const formats: readonly Format[] = ['code', ...formatTags.map(([format]) => format)];
const texts = [
  ...[
    'word',
    ' b',
    'b ',
    'end.',
    '(x)',
    '“q”',
    '日本',
    'a_b',
    '_c_',
    '2 * 3',
    '2*3*4',
    '5',
    'a * b*',
    '~~',
    '`',
    '[1]',
  ],
  ...[
    '](x)',
    '<b>',
    '<u>',
    'AT&amp;T',
    'C:\\',
    'C:\\a\\_b',
    '\\sum_{i}',
    '\\\\a\\b',
    '__c__',
    'a==b',
    'a == b',
    ' ',
  ],
];
/**
 * The address holds signs that mean something in markdown, too, and must come back unchanged.
 */
const link = { url: 'https://a.example/_x_(*)?a=1&amp=2' };

test('every text is read as it was written, in all formats and beside all others', () => {
  const kinds = [
    ...formats.map((format) => ({ formats: new Set([format]) })),
    { formats: new Set<Format>() },
    { formats: new Set<Format>(['bold', 'italic']) },
    { formats: new Set<Format>(['italic', 'strikethrough', 'underline']) },
    { formats: new Set<Format>(['bold']), link },
  ];
  // Every text in every kind. The loops below take all pairs of these, so the time grows with the
  // square of the list.
  const parts = texts.flatMap((text) => kinds.map((kind) => ({ text, ...kind })));
  const wrong: string[] = [];
  for (const [place, first] of parts.entries()) {
    for (const [other, second] of parts.entries()) {
      // All triples would be too many, so the third is picked by a fixed rule: places 2 and 3 give
      // 62 + 21, part 83. The remainder keeps it within the list, and a failure comes back on each
      // run.
      const third = parts[(place * 31 + other * 7) % parts.length] as Run;
      const runs = [first, second, third];
      const markdown = writeLine(runs);
      // Collected instead of thrown, so that one run shows all the lines that fail.
      if (tell(readLine(markdown)) !== tell(runs)) wrong.push(markdown);
    }
  }
  expect(wrong).toEqual([]);
});

// Each part is a text and the names of its formats. Blanks at the edge of a format move out of it,
// and tags step in where asterisks couldn't close, as between a colon and a letter.
test.each([
  ['italic words before a blank', [['so ', 'italic'], ['be it']], '*so* be it'],
  ['bold italic ones', [['a '], ['b ', 'bold', 'italic'], ['c']], 'a ***b*** c'],
  [
    'formats within each other',
    [
      ['a ', 'bold'],
      ['b', 'bold', 'italic'],
    ],
    '**a _b_**',
  ],
  ['a format that ends within a word', [['Note:', 'bold'], ['text']], '<strong>Note:</strong>text'],
  ['names and sums', [['a_b [1] 2 * 3 & "c" <3']], 'a_b [1] 2 * 3 & "c" <3'],
] as const)('%s are written as others would', (_, parts, markdown) => {
  const runs = parts.map(([text, ...names]) => ({ text, formats: new Set<Format>(names) }));
  expect(writeLine(runs)).toBe(markdown);
});

test.each([
  ['30*12*5 and 2**3 + 2**4', [['30*12*5 and 2**3 + 2**4']]],
  ['y = a*b, z = a*c', [['y = a*b, z = a*c']]],
  [
    '__init__ in C:\\Users\\.a, __Not__ _b_',
    [['__init__ in C:\\Users\\.a, '], ['Not', 'bold'], [' '], ['b', 'italic']],
  ],
  ['**売上（年）**は**「大」**だ', [['売上（年）', 'bold'], ['は'], ['「大」', 'bold'], ['だ']]],
  ['**a** and **`b`**', [['a', 'bold'], [' and '], ['b', 'bold code']]],
  ['[a *b*](<c d> "e") [f]', [['a ', '', 'c d'], ['b', 'italic', 'c d'], [' [f]']]],
  ['a \\*b\\* &mdash; c*', [['a *b* — c*']]],
  ['a_b_c __d__e', [['a_b_c __d__e']]],
  ['<u>a</u> <b>', [['a', 'underline'], [' <b>']]],
] as const)('%j of other programs is read', (markdown, parts) => {
  // The names are one string in alphabetical order, such as "bold code", because those found are
  // sorted before they are compared.
  const expected = parts.map(([text, names = '', url]) => ({ text, names, url }));
  const found = readLine(markdown).map(({ text, formats: own, link: address }) => ({
    text,
    names: [...own].sort().join(' '),
    url: address?.url,
  }));
  expect(found).toEqual(expected);
});
