import Papa from 'papaparse';
import { decodeText } from '#runtime/text/decode-text.ts';
import { findDelimiter } from './find-delimiter.ts';
import { readWorkbook } from './read-workbook.ts';
import { TablePage } from './table-page.ts';

/** The values of a table or workbook as a web page. */
export function drawTable(extension: string, bytes: Uint8Array): Uint8Array<ArrayBuffer> {
  const page = new TablePage();
  if (/^xl[st][mx]$/.test(extension)) readWorkbook(bytes, page);
  else readLines(decodeText(bytes), page);
  return page.toBytes();
}

function readLines(text: string, page: TablePage): void {
  // Tells programs how the values are parted, and isn't one of them.
  const [note = '', told] = /^sep=(.)\r?\n/i.exec(text) ?? [];
  const delimiter = told ?? findDelimiter(text);
  let isHead = true;
  page.beginTable();
  Papa.parse<string[]>(text.slice(note.length), {
    delimiter,
    skipEmptyLines: true,
    step({ data }, parser) {
      if (!page.writeRow(data, isHead)) parser.abort();
      isHead = false;
    },
  });
}
