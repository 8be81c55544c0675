import Papa from 'papaparse';

export interface Row {
  /** "team: Hardware, spent: 310000" */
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
  return rows.map((cells) => {
    const named = cells.flatMap((cell, column) =>
      cell.trim() ? `${head[column]?.trim()}: ${cell.trim()}` : [],
    );
    return { text: named.join(', '), isRow: true };
  });
}
