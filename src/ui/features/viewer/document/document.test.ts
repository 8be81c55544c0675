/*
 * Checks the plain functions behind the document viewer: finding text, joining lines, recognizing
 * links, placing pages and choosing scales. The text cases build boxes by hand, with y growing
 * upwards, so a line further down has a smaller one. The search cases run through findHits into
 * folding, pattern and separators together, so a change in one of these can fail them.
 */
import { expect, test } from 'vitest';
import type { DocTextBox } from '../queries/document-data.ts';
import { findHits } from './find/find-hits.ts';
import { fitScales } from './fit-scales.ts';
import { tokenizeLinks } from './links/tokenize-links.ts';
import { anchorAt, currentPageAt, placeOfAnchor, placePages } from './list/page-places.ts';
import { separatorsOf } from './text/separators.ts';

/** Lines below each other, as wide as their texts. */
const page = (...lines: string[]): DocTextBox[] =>
  lines.map((t, index) => ({ t, r: [0, 800 - index * 15, t.length * 6, 10], h: 10, f: 'a' }));

// Each row holds the pages, the term and the expected [page, start] of each hit. The start counts
// letters within the box, not within the joined text: "harbour buoy" begins at 4 in "the harbour"
// and is one hit, though it lies in two boxes. An empty page adds nothing, so "har" and "bour"
// meet across it; an undefined one leaves a gap that keeps them apart.
test.each<[string, (DocTextBox[] | undefined)[], string, unknown]>([
  [
    'letters of any kind',
    [page('Ärger, A\u0308RGER')],
    'ärger',
    [
      [0, 0],
      [0, 7],
    ],
  ],
  ['a match that begins anew', [page('aa', 'ab')], 'a ab', [[0, 1]]],
  [
    'what overlaps once',
    [page('aaaa')],
    'aa',
    [
      [0, 0],
      [0, 2],
    ],
  ],
  ['words over two lines', [page('the harbour', 'buoy')], 'harbour buoy', [[0, 4]]],
  ['words over two pages and an empty one', [page('har'), [], page('bour')], 'harbour', [[0, 0]]],
  ['nothing across a page that is missing', [page('har'), undefined, page('bour')], 'harbour', []],
  ['drawn letters as they are written', [page('ﬁsh')], 'ish', [[0, 1]]],
  [
    'signs as they are typed',
    [page('Maya’s “re\u00adsumé” – 2019–20')],
    `maya's "resume" - 2019-20`,
    [[0, 0]],
  ],
  ['a word that a line divides', [page('an engi-', 'neer')], 'engineer', [[0, 3]]],
  ['one with a hyphen that says so', [page('an engi\u00ad', 'neer')], 'engineer', [[0, 3]]],
  ['a hyphen at the end of a line', [page('a (well-', 'known)')], '(well-known)', [[0, 2]]],
  ['half a word at the end of a line', [page('Vor-', 'und Nachteile')], 'vor- und', [[0, 0]]],
  ['other letters of other scripts as others', [page('バス')], 'ハス', []],
])('finds %s', (_, pages, term, places) => {
  const { hits, parts } = findHits(pages, term);
  expect(hits.map(({ pageIndex, start }) => [pageIndex, start])).toEqual(places);
  // A hit over two boxes has two parts with one number, which the set counts once. A hit without
  // any part would make the set too small.
  const numbers = new Set([...parts.values()].flat().map(({ hit }) => hit));
  expect(numbers.size).toBe(hits.length);
});

test('marks all of a letter that others write as two', () => {
  // Folded, the text is "iz, strasse" and the match goes from 4 to 11. The end must still be 10,
  // since both letters made from "ß" point back to place 8 in the box.
  const { parts } = findHits([page('İz, Straße')], 'straße');
  expect(parts.get(0)).toEqual([{ hit: 0, boxIndex: 0, start: 4, end: 10 }]);
});

test('lines of a paragraph are one text, also in the next column', () => {
  const line = (t: string, x: number, y: number, width = 200): DocTextBox => ({
    t,
    r: [x, y, width, 10],
    h: 10,
    f: 'a',
  });
  const boxes = [
    line('The first paragraph goes on', 0, 100),
    line('and ends here.', 0, 85, 90),
    line('The second one goes on', 0, 60),
    line('in the next column.', 220, 100, 120),
    line('ブイは', 220, 75),
    line('動く', 220, 60, 20),
  ];
  // One separator follows each box, the last one too. Steps of 15 stay within a paragraph and the
  // step of 25 ends it, while the jump up to x 220 goes on with the sentence. The two Japanese
  // lines join without a blank.
  expect(separatorsOf(boxes)).toEqual([' ', '\n', ' ', '\n', '', '\n']);

  const column = Array.from({ length: 9 }, (_, row) =>
    line('in its own column', 0, 100 - 15 * row),
  );
  // The title is 420 wide and the column 200, yet its lines must not count as ending early: nine
  // blanks, then the break after the last of ten boxes.
  const title = line('A title above two columns', 0, 115, 420);
  expect(separatorsOf([title, ...column]).join('')).toBe(`${' '.repeat(9)}\n`);

  // Lines that end where the next word had room, and rows of a table.
  const others = [
    line('A line that is as wide as all can be', 0, 100),
    line('Pier 4', 0, 85, 40),
    line('Farrow', 0, 70, 40),
    line('Steel', 0, 55, 40),
    line('1,200.00', 140, 55, 60),
    line('Glass', 0, 40, 40),
  ];
  expect(separatorsOf(others)).toEqual([' ', '\n', '\n', ' ', '\n', '\n']);
});

test.each([
  ['See notes.example/a, or ask', ['See ', 'http://notes.example/a', ', or ask']],
  ['(me@brightwater.example)', ['(', 'mailto:me@brightwater.example', ')']],
  ['www.a.museum report.pdf v1.2', ['http://www.a.museum', ' report.pdf v1.2']],
])('finds the addresses in "%s"', (text, parts) => {
  const found = tokenizeLinks(text).map((part) => ('href' in part ? part.href : part.text));
  expect(found).toEqual(parts);
});

test('a zoom keeps the place, and the current page follows the user', () => {
  const dimensions = Array.from({ length: 300 }, () => [600, 800] as const);
  const [small, large] = [placePages(dimensions, 1), placePages(dimensions, 2)];
  // A place 300 pixels into page 149 at scale 1 must be 600 pixels into it at scale 2.
  const line = (small.tops[149] ?? 0) + 300;
  expect(placeOfAnchor(large, anchorAt(small, line))).toBe((large.tops[149] ?? 0) + 600);
  const at = (page: number, offset: number) =>
    currentPageAt(small, (small.tops[page] ?? 0) + offset, 700);
  // With 700 pixels in view, 300 into page 7 still shows 500 of it. At 600 only 200 are left, so
  // page 8 is current.
  expect([currentPageAt(small, 0, 700), at(7, 0), at(7, 300), at(7, 600)]).toEqual([0, 7, 7, 8]);
  expect(currentPageAt(placePages([], 1), 0, 700)).toBe(0);
  expect(placeOfAnchor(small, { page: 400, share: 0 })).toBe(small.tops.at(-1));
});

test('the page that needs most room decides how large pages are', () => {
  const dimensions = [
    [500, 700],
    [1000, 700],
  ] as const;
  const scaleIn = (room: object) =>
    fitScales(dimensions, {
      width: 1048,
      height: 398,
      settings: undefined,
      isPresentation: false,
      ...room,
    }).fit;
  // The wider page decides: (1048 - 48) / 1000 is 1. A width of 4000 would give 3.952, which is
  // capped at 1.5. A presentation must fit in height too: (398 - 48) / 700 is 0.5.
  expect([scaleIn({}), scaleIn({ width: 4000 }), scaleIn({ isPresentation: true })]).toEqual([
    1, 1.5, 0.5,
  ]);
  // Without pages there is no smallest scale, and 1 stands in for it.
  expect(fitScales([], { width: 9, height: 9, settings: {}, isPresentation: true }).fit).toBe(1);
});
