/*
 * Keeps one page and the places of its rows, and answers each message with one message. The page
 * has to come first, as ranges and whole tables are read from it. Answers leave in the order of
 * the requests, which is how the other side matches texts to those waiting for them.
 */
import { type IndexedTable, indexTables, readRow } from './table-index.ts';
import type { CellAnswer, CellRange, TableAnswer, TableRequest } from './table-source.ts';

/* What runs in a thread: holds the page of a large table, and tells what stands in the cells in view. */

let page = '';
let tables: IndexedTable[] = [];

addEventListener('message', ({ data }: MessageEvent<TableRequest>) => {
  const tell = (answer: TableAnswer) => postMessage(answer);
  if ('page' in data) {
    page = data.page;
    tables = indexTables(page);
    // The places of the rows stay here. They include the end of the last row, so three rows have
    // four places.
    const described = tables.map(({ rows, ...others }) => ({
      ...others,
      rowCount: rows.length - 1,
    }));
    tell({ tables: described });
  } else if ('whole' in data) tell({ text: readAll(data.whole) });
  else tell(readCells(data.range));
});

function readAll(index: number): string {
  const table = tables[index];
  if (!table) return '';
  const lines: string[] = [];
  for (let row = 0; row < table.rows.length - 1; row++) {
    // Quoting comes before joining, so a tab within a value doesn't begin a new column.
    lines.push(readRow(page, table, row, 0, table.widths.length).map(quote).join('\t'));
  }
  return lines.join('\n');
}

/** As workbooks put it into the clipboard. */
const quote = (value: string) =>
  /["\t\n\r]/.test(value) ? `"${value.replaceAll('"', '""')}"` : value;

function readCells(range: CellRange): CellAnswer {
  const table = tables[range.table];
  const read = (row: number) => (table ? readRow(page, table, row, ...range.columns) : []);
  const [first, last] = range.rows;
  const cells = Array.from({ length: last - first }, (_, index) => read(first + index));
  // The names are read for the same columns as the cells, so both line up.
  return { range, cells, head: table?.hasHead ? read(0) : undefined };
}
