import Papa from 'papaparse';

export interface Row {
  /** "Hardware: budget 420,000, spent 310,000" */
  text: string;
  isRow: true;
}

/** The rows of tables, each saying what is in which column. Undefined for anything but tables. */
export function readRows(text: string): Row[] | undefined {
  const tables = text
    .trim()
    .split(/\n\s*\n/)
    .map(readTable);
  return tables.includes(undefined) ? undefined : tables.flatMap((rows) => rows ?? []);
}

function readTable(text: string): Row[] | undefined {
  const { data } = Papa.parse<string[]>(text, { skipEmptyLines: true });
  // Sheets of a workbook stand below their names.
  const [head = [], ...rows] = data[0]?.length === 1 ? data.slice(1) : data;
  const isTable =
    head.length > 1 &&
    rows.length > 0 &&
    head.every((name) => name.trim() && !/[.!?]$/.test(name)) &&
    rows.every((row) => row.length === head.length);
  if (!isTable) return undefined;
  return rows.map((cells) => tellRow(head, cells));
}

/** Undefined for the line below the head of a table in markdown, and for the head itself. */
export function readMarkdownRow(
  line: string,
  head: readonly string[] | undefined,
): Row | undefined {
  const cells = cellsOf(line);
  return head && !cells.every((cell) => /^:?-+:?$/.test(cell)) ? tellRow(head, cells) : undefined;
}

export function cellsOf(line: string): string[] {
  const cells = line
    .trim()
    .replace(/^\||\|$/g, '')
    .split('|');
  return cells.map((cell) => cell.replaceAll('**', '').trim());
}

function tellRow(head: readonly string[], [first = '', ...cells]: readonly string[]): Row {
  const told = cells.flatMap((cell, column) =>
    cell.trim() ? `${head[column + 1]?.trim() ?? ''} ${groupDigits(cell.trim())}`.trim() : [],
  );
  return { text: `${first.trim()}: ${told.join(', ')}`, isRow: true };
}

/** Years stay as they are. */
function groupDigits(text: string): string {
  return /^\d{5,15}$/.test(text) ? Number(text).toLocaleString('en') : text;
}
