import { decodeReferences } from '#runtime/text/decode-references.ts';

/** A table of a page, of which only the places of its rows are known. */
export interface IndexedTable {
  /** What stands above it, such as the name of a sheet. */
  name: string;
  /** The first row names the columns. */
  hasHead: boolean;
  /** Where each row begins in the page, and where the last one ends. */
  rows: number[];
  /** Letters of the longest value of each column, as far as that was looked at. */
  widths: number[];
  /** There is more in the file. */
  isCut: boolean;
}

/** What can be scrolled through: elements can't be higher than some thirty million pixels. */
const mostRows = 1_100_000;
/** The first ones tell how wide the columns are, and as many from all over the table: numbers grow on the way. */
const measuredRows = 200;

/**
 * Finds the tables of a page that the cloud has drawn. A large one has millions of cells: as elements, or even
 * as texts of their own, they would take gigabytes. So the page is read where somebody looks.
 */
export function indexTables(page: string): IndexedTable[] {
  const tables: IndexedTable[] = [];
  for (let end = 0, start = page.indexOf('<table'); start >= 0; ) {
    const above = page.slice(end, start);
    end = endOf(page, '</table', start);
    const rows: number[] = [];
    for (
      let at = page.indexOf('<tr', start);
      at >= 0 && at < end;
      at = page.indexOf('<tr', at + 3)
    ) {
      rows.push(at);
    }
    const isCut = rows.length > mostRows || page.slice(start, rows[0]).includes('data-is-cut');
    if (rows.length > 0) {
      const hasHead = /^<tr[^>]*>\s*<th/.test(page.slice(rows[0], rows[1]));
      rows.push(end);
      rows.length = Math.min(rows.length, mostRows + 1);
      const name = [...above.matchAll(/<h\d[^>]*>(.*?)<\/h\d>/gs)].at(-1)?.[1] ?? '';
      tables.push({ name: textOf(name), hasHead, rows, widths: measure(page, rows), isCut });
    }
    start = page.indexOf('<table', end);
  }
  return tables;
}

/** The values of a row in the columns from one to before another. */
export function readRow(
  page: string,
  { rows }: IndexedTable,
  row: number,
  from: number,
  to: number,
) {
  const values = Array.from({ length: to - from }, () => '');
  for (const { column, text } of cellsOf(page.slice(rows[row], rows[row + 1]))) {
    if (column >= to) break;
    if (column >= from) values[column - from] = textOf(text);
  }
  return values;
}

interface PlacedCell {
  column: number;
  /** How many it goes over. */
  columns: number;
  /** Markup. */
  text: string;
}

function* cellsOf(row: string): Generator<PlacedCell> {
  let column = 0;
  for (const [, attributes = '', text = ''] of row.matchAll(
    /<t[dh]((?:\s[^>]*)?)>((?:[^<]|<(?!t[dh][\s>]))*)/g,
  )) {
    const columns = Math.max(1, Number(/\scolspan="?(\d+)/.exec(attributes)?.[1] ?? 1));
    yield { column, columns, text };
    column += columns;
  }
}

function measure(page: string, rows: readonly number[]): number[] {
  const widths: number[] = [];
  const last = rows.length - 2;
  const step = Math.max(1, Math.floor(last / measuredRows));
  for (let row = 0; row <= last; row += row < measuredRows ? 1 : step) {
    for (const { column, columns, text } of cellsOf(page.slice(rows[row], rows[row + 1]))) {
      const length = columns === 1 ? textOf(text).length : 0;
      widths[column] = Math.max(widths[column] ?? 0, length);
    }
  }
  return Array.from(widths, (width) => width ?? 0);
}

function textOf(markup: string): string {
  const words = markup.replace(/<(?:br|\/p|\/div)\b[^>]*>/g, ' ').replace(/<[^>]*>/g, '');
  return decodeReferences(words).trim();
}

function endOf(page: string, sign: string, from: number): number {
  const at = page.indexOf(sign, from);
  return at < 0 ? page.length : at;
}
