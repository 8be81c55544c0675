/*
 * Checks that a text that went through the editor gets the line ends, blank lines and signs of its
 * file back where nobody edited it. Markdown goes through keepSpelling, which compares lines, and
 * plain texts through keepLineEnds, which doesn't. The editor isn't run here: throughEditor
 * imitates what it does to blank lines.
 */
import { expect, test } from 'vitest';
import { keepLineEnds, keepSpelling, toEditorText } from './keep-spelling.ts';

/** What the markdown editor makes of a text that nobody has edited. */
const throughEditor = (text: string) =>
  toEditorText(text)
    .replace(/\n(?:[^\S\n]*\n)+/g, '\n\n')
    .trim();

const file = '\uFEFF\r\n# Plan\r\n\r\n\r\nOne\r\ntwo  \r\n  \r\n| a |\r\n|---|\r\n\r\n';

test.each([
  ['nothing', (text: string) => text, file],
  ['a line', (text: string) => text.replace('One', 'Won'), file.replace('One', 'Won')],
  [
    'a new block',
    (text: string) => text.replace('# Plan', '# Plan\n\nNew'),
    file.replace('# Plan\r\n\r\n\r\n', '# Plan\r\n\r\nNew\r\n\r\n'),
  ],
  [
    'a line that becomes a block',
    (text: string) => text.replace('One\n', 'One\n\n'),
    file.replace('One\r\n', 'One\r\n\r\n'),
  ],
  [
    'a block less',
    (text: string) => text.replace('# Plan\n\n', ''),
    file.replace('# Plan\r\n\r\n\r\n', ''),
  ],
])('an edited markdown file changes only where it was edited: %s', (_, edit, expected) => {
  expect(keepSpelling(file, edit(throughEditor(file)))).toBe(expected);
});

test('what was edited in a list or table leaves the signs of other items and the alignment alone', () => {
  const accounts =
    '- 42.50 taxi\n+ 100.00 refund\n* 3.00 tip\n\n|Shop|Sum|\n|:--|--:|\n|Ink|19.90|\n|9|\n';
  const edited =
    '+ 7.00 tea\n+ 42.50 taxis\n+ 100.00 refund\n+ 3.00 tip\n\n| Shop | Sum |\n| --- | --- |\n| Ink | 20.90 |\n\n| 9 |';
  // The tea item is like no old line and takes the sign of the first one. So does taxis, which
  // shares 12 of its 13 characters with taxi. The Ink row was edited and keeps the editor's
  // spaces.
  expect(keepSpelling(accounts, edited)).toBe(
    '- 7.00 tea\n- 42.50 taxis\n+ 100.00 refund\n* 3.00 tip\n\n|Shop|Sum|\n|:--|--:|\n| Ink | 20.90 |\n|9|\n',
  );
  expect(keepSpelling('```\n- a\n```', '```\n+ a\n```')).toBe('```\n+ a\n```');
});

test('a blank line that is taken out of code stays out', () => {
  const code = '```\na\n\n\nb\n```\n';
  // The gap after a has two line ends instead of three, so the old one isn't put back.
  expect(keepSpelling(code, '```\na\n\nb\n```')).toBe('```\na\n\nb\n```\n');
});

test('plain texts keep the ends of their lines', () => {
  expect(keepLineEnds('\uFEFFa\r\nb', 'a\n\nc')).toBe('\uFEFFa\r\n\r\nc');
  expect(keepLineEnds('a\nb', 'a\nc\n')).toBe('a\nc\n');
});
