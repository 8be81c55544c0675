import type { IndexedTable } from './table-index.ts';

export interface TableFacts extends Omit<IndexedTable, 'rows'> {
  rowCount: number;
}

/** From the first to before the last. */
type Span = readonly [number, number];

export interface CellRange {
  /** The index of the table. */
  table: number;
  rows: Span;
  columns: Span;
}

export type TableRequest = { page: string } | { range: CellRange } | { whole: number };
export type TableAnswer = { tables: TableFacts[] } | { text: string } | CellAnswer;

export interface CellAnswer {
  range: CellRange;
  cells: string[][];
  /** The names of these columns, which stay in view. */
  head: string[] | undefined;
}

export interface TableSource {
  ask(range: CellRange): void;
  /** A whole table as text, with tabs between its values. */
  readAll(table: number): Promise<string>;
  close(): void;
}

/** Hands a page to a thread, as reading it takes seconds. */
export function openTables(
  page: string,
  listener: {
    onTables: (tables: readonly TableFacts[]) => void;
    onCells: (answer: CellAnswer) => void;
    onFailure: (message: string) => void;
  },
): TableSource {
  const thread = new Worker(new URL('./table-thread.ts', import.meta.url), { type: 'module' });
  const readers: ((text: string) => void)[] = [];
  const send = (request: TableRequest) => thread.postMessage(request);
  thread.onmessage = ({ data }: MessageEvent<TableAnswer>) => {
    if ('tables' in data) listener.onTables(data.tables);
    else if ('text' in data) readers.shift()?.(data.text);
    else listener.onCells(data);
  };
  thread.onerror = (event) => {
    event.preventDefault();
    listener.onFailure(event.message);
  };
  send({ page });
  return {
    ask: (range) => send({ range }),
    readAll(table) {
      send({ whole: table });
      return new Promise((resolve) => readers.push(resolve));
    },
    close: () => thread.terminate(),
  };
}
