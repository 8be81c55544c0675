import { format, getFormatDateInfo, getFormatFromId } from 'numfmt';
import { decodeReferences } from '#runtime/text/decode-references.ts';
import { attributeOf, readOfficeMarkup, writeMoment } from '#runtime/text/office/office-markup.ts';
import { OpenFormulas, type ReadOpenValue } from '#runtime/text/office/open-formulas.ts';
import { unpack } from '../../unpack.ts';
import { moveSigns, strike } from '../looks-in-text.ts';
import type { Cell, TablePage } from './table-page.ts';

const neededParts =
  /^xl\/(?:workbook\.xml|styles\.xml|sharedStrings\.xml|worksheets\/[^/]+\.xml|_rels\/workbook\.xml\.rels)$/i;

/**
 * The sheets of a workbook, each below its name, with the values that its program has calculated, written as
 * it shows them.
 */
export function readWorkbook(archive: Uint8Array, page: TablePage): void {
  // Some programs write "SharedStrings.xml".
  const parts = new Map(
    Object.entries(unpack(archive, ({ name }) => neededParts.test(name))).map(([name, part]) => [
      name.toLowerCase(),
      part,
    ]),
  );
  const read = (name: string) => readOfficeMarkup(parts.get(name.toLowerCase()));
  const book = read('xl/workbook.xml');
  if (!book) throw new Error('This is no workbook');
  const paths = new Map(
    elementsOf(read('xl/_rels/workbook.xml.rels'), 'Relationship').map(({ attributes }) => [
      attributeOf(attributes, 'Id'),
      `xl/${attributeOf(attributes, 'Target').replace(/^\/?xl\//, '')}`,
    ]),
  );
  const texts = elementsOf(read('xl/sharedStrings.xml'), 'si').map(({ content }) =>
    textOf(content),
  );
  const [properties] = elementsOf(book, 'workbookPr');
  const countsFrom1904 = isSet(properties?.attributes ?? '', 'date1904');
  const styles = read('xl/styles.xml');
  const writeNumber = readLooks(styles, countsFrom1904);
  const isStruck = readStruckLooks(styles);
  const sheets = new Map(
    elementsOf(book, 'sheet').map(({ attributes }) => [
      attributeOf(attributes, 'name'),
      paths.get(attributeOf(attributes, '\\w+:id')) ?? '',
    ]),
  );
  const formulas = new OpenFormulas(book, texts, (name) => {
    const path = sheets.get(name);
    return path && read(path);
  });
  for (const { attributes } of elementsOf(book, 'sheet')) {
    if (/hidden/i.test(attributeOf(attributes, 'state'))) continue;
    const name = attributeOf(attributes, 'name');
    page.beginTable(name);
    const sheet = read(sheets.get(name) ?? '');
    const merged = readMerged(sheet);
    const shownBefore = readHiddenColumns(sheet);
    const readOpen = formulas.readerOf(name);
    const look = { merged, shownBefore, texts, writeNumber, isStruck, readOpen };
    let isFirst = true;
    for (const { attributes: ofRow, content: row } of eachElement(sheet, 'row')) {
      // By its author, or by a filter.
      if (isSet(ofRow, 'hidden')) continue;
      const cells = readRow(row, look);
      if (cells.length === 0) continue;
      // The names of columns are words, all of them.
      const isNamed = (cell: Cell) => typeof cell === 'string' && /^[^=]*\p{L}/u.test(cell);
      const isHead = isFirst && cells.length > 1 && cells.every(isNamed);
      if (!page.writeRow(cells, isHead)) return;
      isFirst = false;
    }
  }
}

type WriteNumber = (value: string, look: number) => string;

interface Sheet {
  merged: ReadonlyMap<string, number>;
  /** How many columns before one can be seen. */
  shownBefore: (column: number) => number;
  texts: readonly string[];
  writeNumber: WriteNumber;
  isStruck: (look: number) => boolean;
  readOpen: ReadOpenValue;
}

function readRow(row: string, sheet: Sheet): Cell[] {
  const { merged, shownBefore, isStruck } = sheet;
  const cells: Cell[] = [];
  let next = 0;
  /** Cells that go on over others stand for them, so there are fewer of them than columns. */
  let shown = 0;
  for (const { attributes, content } of eachElement(row, 'c')) {
    const place = attributeOf(attributes, 'r');
    const own = place ? columnOf(place) : next;
    if (own > lastColumn || own < next) continue;
    next = own + (merged.get(place) ?? 1);
    const start = shownBefore(own);
    const columns = shownBefore(next) - start;
    if (columns === 0) continue;
    const value = readValue(attributes, content, sheet);
    const text = isStruck(Number(attributeOf(attributes, 's'))) ? strike(value) : value;
    // What only has a look, such as a colour, would make most rows as wide as they can be.
    if (!text && columns === 1) continue;
    for (; shown < start; shown++) cells.push('');
    cells.push(columns > 1 ? { text, columns } : text);
    shown += columns;
  }
  return cells;
}

function readValue(
  attributes: string,
  content: string,
  { texts, writeNumber, readOpen }: Sheet,
): string {
  const kind = attributeOf(attributes, 't') || 'n';
  if (kind === 'inlineStr') return textOf(content);
  const stored = decodeReferences(elementsOf(content, 'v')[0]?.content ?? '');
  const open = kind === 'n' ? readOpen(attributeOf(attributes, 'r'), content, stored) : undefined;
  if (open?.isText) return open.value;
  const value = open?.value ?? stored;
  if (kind === 's') return texts[Number(value)] ?? '';
  if (kind === 'b') return value === '1' ? 'TRUE' : 'FALSE';
  if (kind === 'd') return writeMoment(value);
  return kind === 'n' && value ? writeNumber(value, Number(attributeOf(attributes, 's'))) : value;
}

/** What such files can name at most, from 0. */
const lastColumn = 16_383;
/** Days between the two days from which workbooks count. */
const daysUntil1904 = 1462;

/** How numbers are written in cells of each look. */
function readLooks(styles: string, countsFrom1904: boolean): WriteNumber {
  const ownCodes = new Map(
    elementsOf(styles, 'numFmt').map(({ attributes }) => [
      attributeOf(attributes, 'numFmtId'),
      attributeOf(attributes, 'formatCode'),
    ]),
  );
  const codes = elementsOf(elementsOf(styles, 'cellXfs')[0]?.content ?? '', 'xf').map(
    ({ attributes }) => {
      const id = attributeOf(attributes, 'numFmtId');
      // The order of day and month is that of the reader's machine, which isn't known here.
      if (id === '14') return 'yyyy-mm-dd';
      if (id === '22') return 'yyyy-mm-dd hh:mm';
      return withOneComma(ownCodes.get(id) ?? getFormatFromId(Number(id)) ?? 'General');
    },
  );
  return (value, look) => {
    const code = codes[look] ?? 'General';
    const number = Number(value);
    // Hours that were worked count from no day.
    const isLate = countsFrom1904 && getFormatDateInfo(code).type.startsWith('date');
    try {
      // Sums are 0.30000000000000004 at times.
      const whole = String(Number(number.toPrecision(15)));
      if (code === '@' || (code === 'General' && isExact.test(whole))) return whole;
      const text = writeIn(code, isLate ? number + daysUntil1904 : number);
      const isRedAlone = number < 0 && namesColor.test(code) && text === writeIn(code, -number);
      return isRedAlone && /[1-9]/.test(text) ? `-${text}` : text;
    } catch {
      return value;
    }
  };
}

function writeIn(code: string, value: number): string {
  if (value >= 0 || getFormatDateInfo(code).type !== 'time') return format(code, value).trim();
  // Hours that are owed. The library counts them from the end of an hour, and writes -6:20 as -6:40.
  const [usual = '', below] = code.split(';');
  return (below === undefined ? `-${format(usual, -value)}` : format(below, -value)).trim();
}

/**
 * Article numbers and amounts. Their program shortens them to the width of a cell, "4.00638E+12", and shows all of them
 * to who selects it.
 */
const isExact = /^-?\d{1,15}(?:\.\d\d?)?$/;

/** Debts may be told from assets by their colour alone, which isn't seen here. */
const namesColor = /\[(?:red|blue|green|black|white|cyan|magenta|yellow|colou?r ?\d+)\]/i;

function readStruckLooks(styles: string): Sheet['isStruck'] {
  const partsOf = (list: string, part: string) =>
    elementsOf(elementsOf(styles, list)[0]?.content ?? '', part);
  const fonts = partsOf('fonts', 'font').map(({ content }) => struck.test(content));
  const looks = partsOf('cellXfs', 'xf').map(
    ({ attributes }) => fonts[Number(attributeOf(attributes, 'fontId'))] ?? false,
  );
  return (look) => looks[look] ?? false;
}

const struck = /<(?:\w+:)?strike\s*(?:val="(?:1|true)"\s*)?\/>/;

/**
 * A currency may name a country: "[$€-407]". Only names of months follow it: with the dots of one country beside the
 * commas of another, thousands would look like ones.
 */
function withOneComma(code: string): string {
  if (getFormatDateInfo(code).type !== 'none') return code;
  return code.replace(/\[\$([^\]-]*)-[^\]]*\]/g, (_, currency) => currency && `[$${currency}]`);
}

/** How many columns a cell goes over, by its place. */
function readMerged(sheet: string): Map<string, number> {
  return new Map(
    elementsOf(sheet, 'mergeCell').map(({ attributes }) => {
      const [first = '', last = ''] = attributeOf(attributes, 'ref').split(':');
      return [first, Math.min(lastColumn, columnOf(last)) - columnOf(first) + 1];
    }),
  );
}

function readHiddenColumns(sheet: string): Sheet['shownBefore'] {
  const hidden = elementsOf(elementsOf(sheet, 'cols')[0]?.content ?? '', 'col')
    .filter(({ attributes }) => isSet(attributes, 'hidden'))
    .map(({ attributes }) => ({
      first: Number(attributeOf(attributes, 'min')) - 1,
      end: Number(attributeOf(attributes, 'max')),
    }));
  return (column) =>
    hidden.reduce(
      (count, { first, end }) => count - Math.max(0, Math.min(column, end) - first),
      column,
    );
}

/** "AB12" stands in column 27, from 0. */
function columnOf(place: string): number {
  let column = 0;
  for (const letter of /^[A-Z]*/.exec(place)?.[0] ?? '') {
    column = column * 26 + letter.charCodeAt(0) - 64;
  }
  return column - 1;
}

/*
 * Programs write this markup, never people. A tree of all elements would take many times the size of a
 * large sheet.
 */

interface Element {
  attributes: string;
  content: string;
}

function* eachElement(markup: string, name: string): Generator<Element> {
  const pattern = new RegExp(
    `<(?:\\w+:)?${name}(?=[\\s/>])([^>]*?)(?:/>|>([\\s\\S]*?)</(?:\\w+:)?${name}>)`,
    'g',
  );
  for (const [, attributes = '', content = ''] of markup.matchAll(pattern)) {
    yield { attributes, content };
  }
}

const elementsOf = (markup: string, name: string) => [...eachElement(markup, name)];

const isSet = (attributes: string, name: string) =>
  /^(?:1|true)$/.test(attributeOf(attributes, name));

function textOf(markup: string): string {
  // How a word is pronounced stands beside it.
  const words = markup.replace(/<(?:\w+:)?rPh\b[\s\S]*?<\/(?:\w+:)?rPh>/g, '');
  const runs = elementsOf(words, 'r');
  if (runs.length === 0) return plainTextOf(words);
  return runs
    .map(({ content }) => {
      const [, height] = /vertAlign\s+val="(su[bp])/.exec(content) ?? [];
      const text = plainTextOf(content);
      const moved = height === 'sup' || height === 'sub' ? moveSigns(text, height) : text;
      return struck.test(content) ? strike(moved) : moved;
    })
    .join('');
}

function plainTextOf(markup: string): string {
  return elementsOf(markup, 't')
    .map(({ content }) => decodeReferences(content).replace(/_x([\dA-F]{4})_/gi, readSign))
    .join('');
}

/** Signs that such files can't hold are written by their numbers, such as the end of a line from another system. */
const readSign = (_: string, code: string) =>
  String.fromCharCode(Number.parseInt(code, 16)).replace(/\r/, '');
