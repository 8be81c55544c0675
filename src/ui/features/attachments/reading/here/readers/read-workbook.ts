/*
 * Turns a packed workbook of today into the text of tables. Shared texts, number looks and struck
 * looks become lists that cells point into by index, and relations lead from each sheet's name to
 * its markup. These are shared by all sheets, while each sheet gets its own reader for open
 * formulas. Rows are then read cell by cell, and the kind of a cell decides which of these sources
 * gives its text.
 */
import { decodeReferences } from '#runtime/text/decode-references.ts';
import { writeMoment } from '#runtime/text/office/office-markup.ts';
import { OpenFormulas, type ReadOpenValue } from '#runtime/text/office/open-formulas.ts';
import { writeRaised } from '#runtime/text/write-raised.ts';
import { elementsOf } from './markup.ts';
import { type NumberLook, readLook, toNumberText } from './numbers.ts';
import { toTableText } from './table-text.ts';
import { unpack } from './unpack.ts';

/** The sheets of a workbook, each below its name. */
export function readWorkbook(archive: Uint8Array): string {
  const parts = unpack(
    archive,
    /^xl\/(workbook\.xml|styles\.xml|sharedStrings\.xml|worksheets\/[^/]+\.xml|_rels\/workbook\.xml\.rels)$/i,
  );
  // Some programs write "SharedStrings.xml".
  const files = new Map(Object.entries(parts).map(([name, part]) => [name.toLowerCase(), part]));
  const texts = elementsOf(files.get('xl/sharedstrings.xml'), 'si').map(({ content }) =>
    textOf(content),
  );
  // Both "worksheets/sheet1.xml" and "/xl/worksheets/sheet1.xml" become
  // "xl/worksheets/sheet1.xml", in lower case like the keys of the files.
  const paths = new Map(
    elementsOf(files.get('xl/_rels/workbook.xml.rels'), 'Relationship').map(
      ({ attributes: { Id, Target = '' } }) => [
        Id,
        `xl/${Target.replace(/^\/?xl\//, '')}`.toLowerCase(),
      ],
    ),
  );
  const book = files.get('xl/workbook.xml');
  const sheets = new Map(
    elementsOf(book, 'sheet').map(({ attributes }) => {
      // The prefix before ":id" is the file's own choice, so the ending alone counts.
      const id = Object.entries(attributes).find(([name]) => name.endsWith(':id'))?.[1];
      return [attributes.name ?? '', files.get(paths.get(id) ?? '')];
    }),
  );
  const formulas = new OpenFormulas(book ?? '', texts, (name) => sheets.get(name));
  const properties = elementsOf(book, 'workbookPr')[0]?.attributes;
  const countsFrom1904 = /^(1|true)$/.test(properties?.date1904 ?? '');
  const looks = readLooks(files.get('xl/styles.xml'));
  const isStruck = readStruckLooks(files.get('xl/styles.xml'));
  const toText = (value: string, look: number) =>
    toNumberText(Number(value), looks[look], countsFrom1904);
  return toTableText(
    Array.from(sheets, ([name, sheet]) => ({
      name,
      rows: readRows(sheet, { texts, toText, isStruck, readOpen: formulas.readerOf(name) }),
    })),
  );
}

function readLooks(styles: string | undefined): NumberLook[] {
  const codes = new Map(
    elementsOf(styles, 'numFmt').map(({ attributes }) => [
      attributes.numFmtId,
      attributes.formatCode,
    ]),
  );
  // A cell's look counts the entries of this list from 0. Entries of the same name stand in other
  // lists too, and taking them in would shift the numbers.
  const looks = elementsOf(styles, 'cellXfs')[0]?.content;
  return elementsOf(looks, 'xf').map(({ attributes: { numFmtId = '0' } }) =>
    readLook({ id: Number(numFmtId), code: codes.get(numFmtId) }),
  );
}

/** Values that somebody has struck don't count any more. */
function readStruckLooks(styles: string | undefined): (look: number) => boolean {
  const fonts = elementsOf(elementsOf(styles, 'fonts')[0]?.content, 'font').map(({ content }) =>
    struck.test(content),
  );
  const looks = elementsOf(elementsOf(styles, 'cellXfs')[0]?.content, 'xf').map(
    ({ attributes }) => fonts[Number(attributes.fontId)] ?? false,
  );
  return (look) => looks[look] ?? false;
}

/**
 * Matches a bare strike or one set to "1" or "true", but not val="0", which turns it off.
 */
const struck = /<(?:\w+:)?strike\s*(?:val="(?:1|true)"\s*)?\/>/;

interface Book {
  texts: readonly string[];
  toText: (value: string, look: number) => string;
  isStruck: (look: number) => boolean;
  readOpen: ReadOpenValue;
}

function readRows(
  sheet: string | undefined,
  { texts, toText, isStruck, readOpen }: Book,
): string[][] {
  return elementsOf(sheet, 'row').map(({ content: row }) => {
    const values: string[] = [];
    for (const { attributes, content: cell } of elementsOf(row, 'c')) {
      const { r: place, t: kind = 'n', s: look } = attributes;
      // Without a place, a cell follows the last one: after A and C, the length is 3, which is
      // column D.
      const column = place ? columnOf(place) : values.length;
      // A place such as "ZZZZ" would be column 475253 and stretch the row that far.
      if (column > lastColumn) continue;
      const stored = decodeReferences(elementsOf(cell, 'v')[0]?.content ?? '');
      const open = kind === 'n' ? readOpen(place ?? '', cell, stored) : undefined;
      const text = open?.value ?? stored;
      // The order matters. Struck cells are emptied whatever their kind, and empty values are
      // caught before truths and numbers, since they would turn into "FALSE" or 0. Open values
      // that are texts skip the number look.
      if (isStruck(Number(look ?? 0))) values[column] = '';
      else if (kind === 's') values[column] = texts[Number(text)] ?? '';
      else if (kind === 'inlineStr') values[column] = textOf(cell);
      else if (!text || open?.isText) values[column] = text;
      else if (kind === 'b') values[column] = text === '1' ? 'TRUE' : 'FALSE';
      else if (kind === 'd') values[column] = writeMoment(text);
      else values[column] = kind === 'n' ? toText(text, Number(look ?? 0)) : text;
    }
    return values;
  });
}

/** What such files can name at most, from 0. */
const lastColumn = 16_383;

/** "AB12" stands in column 27, from 0. */
function columnOf(place: string): number {
  let column = 0;
  for (const letter of /^[A-Z]*/.exec(place)?.[0] ?? '') {
    // "A" counts as 1, so "AB" gives 1, then 1 * 26 + 2 = 28, and 27 after the final step down.
    column = column * 26 + letter.charCodeAt(0) - 64;
  }
  return column - 1;
}

function textOf(element: string): string {
  // How a word is pronounced stands beside it.
  const words = element.replace(/<(\w+:)?rPh\b[\s\S]*?<\/(\w+:)?rPh>/g, '');
  // A text with runs is put together from them, so that single words can be struck or raised while
  // the rest of the cell stays.
  const runs = elementsOf(words, 'r');
  if (runs.length === 0) return plainTextOf(words);
  return runs
    .map(({ content }) => {
      if (struck.test(content)) return '';
      const text = plainTextOf(content);
      const [, height] = /vertAlign\s+val="(su[bp])/.exec(content) ?? [];
      return height ? writeRaised(text, height === 'sup') : text;
    })
    .join('');
}

/**
 * References are decoded after the elements are found, so a written "&lt;" can't be taken for
 * markup.
 */
const plainTextOf = (markup: string) =>
  elementsOf(markup, 't')
    .map(({ content }) => decodeReferences(content))
    .join('');
