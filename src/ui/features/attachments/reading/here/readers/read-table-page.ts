import { decodeReferences } from '#runtime/text/decode-references.ts';
import { AttachmentError } from '../../attachment-error.ts';
import { elementsOf } from './markup.ts';
import { toTableText } from './table-text.ts';

interface Cell {
  /** From 0. It follows the last one unless told. */
  column?: number;
  columns: number;
  rows: number;
  content: string;
}

/** Web pages and plain markup, which many programs save as ".xls" because workbooks open them. */
export function readTablePage(page: string): string {
  const sheets = elementsOf(page, 'Worksheet').map(({ attributes, content }) => ({
    name: attributes['ss:Name'] ?? '',
    rows: placeCells(
      elementsOf(content, 'Row').map((row) =>
        elementsOf(row.content, 'Cell').map(({ attributes: own, content: text }): Cell => {
          const place = Number(own['ss:Index']);
          return {
            ...(place > 0 && { column: place - 1 }),
            columns: 1 + Number(own['ss:MergeAcross'] ?? 0),
            // Those below name their own columns.
            rows: 1,
            content: text,
          };
        }),
      ),
    ),
  }));
  if (sheets.length > 0) return toTableText(sheets);
  // The ends of rows and cells may be left out.
  const rows = page
    .replace(/<(style|script)(?:\s[^>]*)?>[\s\S]*?<\/\1>/gi, '')
    .split(/<tr(?=[\s>])/i)
    .slice(1)
    .map((row) =>
      row
        .split(/<t[dh](?=[\s>])/i)
        .slice(1)
        .map(readPageCell),
    );
  if (rows.length === 0) throw new AttachmentError('generic');
  return toTableText([{ name: '', rows: placeCells(rows) }]).trimStart();
}

function readPageCell(markup: string): Cell {
  const [tag = ''] = /^[^>]*>/.exec(markup) ?? [];
  const spanIn = (name: string) =>
    Number(new RegExp(`\\s${name}\\s*=\\s*["']?(\\d{1,3})`, 'i').exec(tag)?.[1] ?? 1);
  return {
    columns: spanIn('colspan'),
    rows: spanIn('rowspan'),
    content: markup.slice(tag.length),
  };
}

/** What such files can name at most, from 0. */
const lastColumn = 16_383;

function placeCells(rows: readonly (readonly Cell[])[]): string[][] {
  /** For how many rows a cell above goes on, by column. */
  const covered: number[] = [];
  return rows.map((cells) => {
    const values: string[] = [];
    const taken = covered.map((count) => count > 0);
    for (const [column, count] of covered.entries())
      covered[column] = Math.max(0, (count ?? 0) - 1);
    let next = 0;
    for (const cell of cells) {
      while (cell.column === undefined && taken[next]) next += 1;
      next = Math.min(lastColumn, cell.column ?? next);
      values[next] = textOf(cell.content);
      const end = next + Math.min(1000, Math.max(1, cell.columns));
      for (; next < end; next++) covered[next] = cell.rows - 1;
    }
    return values;
  });
}

function textOf(markup: string): string {
  const text = decodeReferences(markup.replace(/<[^>]*>/g, ' ').replaceAll('&nbsp;', ' '))
    .replace(/\s+/g, ' ')
    .trim();
  // Moments are written out: "2026-01-05T00:00:00.000".
  const [, day, time] = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d:\d\d)\S*$/.exec(text) ?? [];
  if (!day) return text;
  return time === '00:00:00' ? day : `${day} ${time}`;
}
