/*
 * Takes tables from markdown into an editor and back, to hold reading and writing to the same
 * rules. One helper loads a text into a fresh editor and returns the markdown written from it,
 * with and without widths, and the texts of the cells. The tests compare these with the source or
 * with expected values.
 */
import { $isTableNode, $isTableRowNode } from '@lexical/table';
import { $getRoot, createEditor } from 'lexical';
import { expect, test } from 'vitest';
import { markdownConfig } from '../markdown-editor/editor-config.ts';
import { $readMarkdown } from './read-markdown.ts';
import { defaultTransformers, withTables } from './transformers.ts';
import { $writeMarkdown } from './write-markdown.ts';

const transformers = withTables(defaultTransformers);

function read(markdown: string) {
  const editor = createEditor({
    ...markdownConfig(transformers),
    // Thrown on, so that an error while reading fails the test.
    onError(error) {
      throw error;
    },
  });
  editor.setRootElement(document.createElement('div'));
  // Discrete updates are committed at once, so the state read below already holds the nodes.
  editor.update(() => $getRoot().append(...$readMarkdown(markdown, transformers)), {
    discrete: true,
  });
  const inside = <Result,>(look: () => Result) => editor.getEditorState().read(look);
  const tables = () => $getRoot().getChildren().filter($isTableNode);
  return {
    written: inside(() => $writeMarkdown($getRoot(), transformers)),
    withoutWidths: inside(() => $writeMarkdown($getRoot(), withTables(defaultTransformers, false))),
    /** The texts of the cells, by table and row. */
    cells: inside(() =>
      tables().map((table) =>
        table.getChildren().map((row) => {
          const cells = $isTableRowNode(row) ? row.getChildren() : [];
          return cells.map((cell) => cell.getTextContent());
        }),
      ),
    ),
  };
}

// These must come back letter by letter, so each is in the form that the writer chooses: a lone
// backslash before "n" would be a line break, hence "&#92;" in code.
test.each([
  ['a header', '| a | b |\n| --- | --- |\n| c | d |'],
  ['a width', '| {w=150}a | b |'],
  ['two lines', '| x\\ny | z |'],
  ['formats', '| **a <u>b</u>** | [b](https://example.com) | `c` |'],
  ['raised and lowered text', '| 10<sup>3</sup> <u><sup>a</sup></u> | H<sub>2</sub>O |'],
  ['cells that are all empty', '| &nbsp; |  |\n| c | d |'],
  ['only dashes', '| &nbsp;- | - |\n| c | d |'],
  ['a pipe', '| a \\| b | `c \\| d` |'],
  ['a path', '| C:\\\\new | `C:&#92;new` |'],
  ['signs of a line break', '| `&lt;br>` | `&amp;lt;` |'],
])('a table with %s is read and written whole', (_, markdown) => {
  const { written } = read(markdown);
  expect(written).toBe(markdown);
});

// A break makes two paragraphs in a cell, whose texts are joined by an empty line. Flattening
// drops the level of tables, not that of rows.
test.each([
  ['an escaped pipe and a path', '| a \\| b | C:\\\\new |', [['a | b', 'C:\\new']]],
  ['entities and breaks', '| a &amp; b<BR/>c | &lt;d&gt;&nbsp;|', [['a & b  \n\nc', '<d>']]],
  ['rows of several lengths', '| a |\n| b | c |', [['a'], ['b', 'c']]],
])('a cell is read with %s', (_, markdown, expected) => {
  expect(read(markdown).cells.flat()).toEqual(expected);
});

// 12.5 is rounded to 13 and 180.4 to 180, while 0 counts as no width.
test('widths are whole pixels, none is 0, and they can be left out', () => {
  const { written, withoutWidths } = read('| {w=12.5}a | {w=0}b | {w=180.4}c |');
  expect(written).toBe('| {w=13}a | b | {w=180}c |');
  expect(withoutWidths).toBe('| a | b | c |');
});

// A blank line also parts rows of equal length.
test('rows as long as the table before belong to it, others begin a new one', () => {
  expect(read('| a | b |\n| c | d |\n| e |').cells).toHaveLength(2);
  expect(read('| a | b |\n\n| c | d |').cells).toHaveLength(2);
});

test('a line of dashes is a text where no table is', () => {
  const { written, cells } = read('Before\n\n| --- |\n\n| a |');
  expect(cells).toEqual([[['a']]]);
  expect(written).toContain('| --- |');
});
