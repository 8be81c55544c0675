/*
 * Turns the markup of a workbook into text with patterns instead of an XML parser. The workbook
 * lists the sheets in order, its relationships lead from a sheet's id to a file, and cells may
 * point by number into the shared texts, which is why those are read before any sheet.
 */
import Papa from 'papaparse';
import { unpackTexts } from './unpack.ts';

/** The sheets of a workbook, each below its name, as lines of values between commas. */
export function readWorkbook(content: Uint8Array): string {
  const files = unpackTexts(
    content,
    /^xl\/(workbook|sharedStrings|worksheets\/sheet\d+|_rels\/workbook)\.xml(\.rels)?$/,
  );
  const texts = elementsOf(files['xl/sharedStrings.xml'], 'si').map(({ content: item }) =>
    textOf(item),
  );
  // "/xl/worksheets/sheet1.xml" and "worksheets/sheet1.xml" have to give the same key, so the
  // start of the path is cut off.
  const targets = new Map(
    elementsOf(files['xl/_rels/workbook.xml.rels'], 'Relationship').map(({ attributes }) => [
      attributes.Id,
      attributes.Target?.replace(/^\/?(xl\/)?/, ''),
    ]),
  );
  return elementsOf(files['xl/workbook.xml'], 'sheet')
    .map(({ attributes: { name = '', 'r:id': id } }) => {
      const sheet = files[`xl/${targets.get(id)}`];
      return `${name}\n${toLines(readRows(sheet, texts))}`;
    })
    .join('\n\n');
}

/** Empty rows and cells keep those after them in their place. */
export function toLines(rows: readonly (readonly string[])[]): string {
  // `Array.from` visits gaps, which `map` on the row would skip and leave as they are.
  return Papa.unparse(
    rows.map((row) => Array.from(row, (value) => value ?? '')),
    { newline: '\n' },
  );
}

function readRows(sheet: string | undefined, texts: readonly string[]): string[][] {
  return elementsOf(sheet, 'row').map(({ content: row }) => {
    const values: string[] = [];
    for (const { attributes, content: cell } of elementsOf(row, 'c')) {
      const { r: place, t: kind } = attributes;
      const [value] = elementsOf(cell, 'v');
      const text = decode(value?.content ?? '');
      // A cell without a place follows the last one. Columns past the limit are dropped before
      // anything is stored, since one far-off place would stretch the row to a huge length that
      // `toLines` then fills.
      const column = place ? columnOf(place) : values.length;
      if (column > lastColumn) continue;
      if (kind === 's') values[column] = texts[Number(text)] ?? '';
      else if (kind === 'inlineStr') values[column] = textOf(cell);
      else if (kind === 'b') values[column] = text === '1' ? 'TRUE' : 'FALSE';
      else values[column] = text;
    }
    return values;
  });
}

/** What such files can name at most, from 0. */
const lastColumn = 16_383;

/** "AB12" stands in column 27, from 0. */
function columnOf(place: string): number {
  // For "AB12": A makes 1, B makes 1 × 26 + 2 = 28, and less one that is 27.
  let column = 0;
  for (const letter of /^[A-Z]*/.exec(place)?.[0] ?? '') {
    column = column * 26 + letter.charCodeAt(0) - 64;
  }
  return column - 1;
}

function textOf(element: string): string {
  // How a word is pronounced stands beside it.
  const withoutReadings = element.replace(/<(\w+:)?rPh\b[\s\S]*?<\/(\w+:)?rPh>/g, '');
  return elementsOf(withoutReadings, 't')
    .map(({ content }) => decode(content))
    .join('');
}

interface Element {
  attributes: Record<string, string>;
  content: string;
}

/** Only for elements that hold none of their own name. Programs write these files, never people. */
function elementsOf(text: string | undefined, name: string): Element[] {
  const pattern = new RegExp(
    `<(?:\\w+:)?${name}(\\s[^>]*?)?(?:/>|>([\\s\\S]*?)</(?:\\w+:)?${name}>)`,
    'g',
  );
  return Array.from(text?.matchAll(pattern) ?? [], ([, attributes = '', content = '']) => ({
    attributes: Object.fromEntries(
      Array.from(attributes.matchAll(/([\w:]+)="([^"]*)"/g), ([, key = '', value = '']) => [
        key,
        decode(value),
      ]),
    ),
    content,
  }));
}

const entities: Readonly<Record<string, string>> = {
  lt: '<',
  gt: '>',
  amp: '&',
  quot: '"',
  apos: "'",
};

function decode(text: string): string {
  // A single pass, so "&amp;lt;" becomes "&lt;" and not "<". Unknown names stay as written, and
  // numbers beyond Unicode vanish because `String.fromCodePoint` would throw on them.
  return text.replace(/&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi, (all, hexadecimal, decimal, name) => {
    const code = hexadecimal ? Number.parseInt(hexadecimal, 16) : Number(decimal);
    if (name) return entities[name] ?? all;
    return code <= 0x10ffff ? String.fromCodePoint(code) : '';
  });
}
