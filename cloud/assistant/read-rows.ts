import Papa from 'papaparse';

export interface Row {
  /** "Hardware: budget 420000, spent 310000" */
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

/**
 * The text of a spreadsheet. Real ones have titles above their tables, notes, empty cells and rows that end early,
 * such as totals.
 */
export function readSheet(text: string): (Row | { text: string })[] {
  const { data } = Papa.parse<string[]>(text.trim());
  const filledIn = data.map((row) => row.filter((cell) => cell.trim()));
  let head: readonly string[] = [];
  /** A table begins below an empty row or a name. */
  let isBeginning = true;
  return data.flatMap((row, place) => {
    const filled = filledIn[place] ?? [];
    if (filled.length === 0) isBeginning = true;
    if (filled.length === 0 || (filled.length === 1 && row[0]?.trim())) {
      // Below a new name, the columns may be others. No name is better than a wrong one.
      if (isBeginning && filled.length > 0) head = [];
      return filled.filter((cell) => isNote.test(cell)).map(toNote);
    }
    // An empty row also stands within a table.
    const isNew = isBeginning && row.length !== head.length;
    const isHead = isNew && !filled.some(isAmount) && (filledIn[place + 1]?.length ?? 0) > 1;
    isBeginning = false;
    if (!isHead) return tellRow(head, row);
    head = row;
    return [];
  });
}

/** Names of sheets and titles say nothing of their own. */
const isNote = /(?:\S+ ){3}/;

function toNote(cell: string): { text: string } {
  return { text: cell.trim() };
}

/** Years name columns. */
function isAmount(cell: string): boolean {
  return (
    /^\W*(?:[A-Z]{3}\s)?\W*\d[\d.,\s:/-]*\W*(?:\s?[A-Z]{3})?$/.test(cell) &&
    !/^\s*(?:19|20)\d\d\s*$/.test(cell)
  );
}

/** Undefined for the line below the head of a table in markdown, and for the head itself. */
export function readMarkdownRow(
  line: string,
  head: readonly string[] | undefined,
): Row | undefined {
  const cells = cellsOf(line);
  return head && !cells.every((cell) => /^:?-+:?$/.test(cell)) ? tellRow(head, cells) : undefined;
}

/**
 * A line of a table as Word files give it, with tabs between its cells.
 *
 * @param head what an earlier line of the same table has given.
 */
export function readTabbedRow(
  line: string,
  head: readonly string[] | undefined,
  isLast: boolean,
): { head: readonly string[]; row?: Row } {
  const cells = line.split('\t');
  if (head) return { head, row: tellRow(head, cells) };
  // "Owner" beside "Ann" names no column.
  if (cells.length > 2 && !isLast && !cells.some(isAmount)) return { head: cells };
  return { head: [], row: tellRow([], cells) };
}

export function cellsOf(line: string): string[] {
  const cells = line
    .trim()
    .replace(/^\||\|$/g, '')
    .split('|');
  return cells.map((cell) => cell.replaceAll('**', '').trim());
}

/** Cells stay as they are: 00420 and 1045332 may be numbers of things, not amounts. */
function tellRow(head: readonly string[], [first = '', ...cells]: readonly string[]): Row {
  const told = cells.flatMap((cell, column) =>
    cell.trim() ? `${head[column + 1]?.trim() ?? ''} ${cell.trim()}`.trim() : [],
  );
  const name = first.trim();
  return { text: `${name && `${name}: `}${told.join(', ')}`, isRow: true };
}
