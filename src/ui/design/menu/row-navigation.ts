import { noRow } from './menu-state.ts';

export interface MenuRowRecord {
  textContent: string;
  disabled: boolean;
  focusable: boolean;
  /** Orders the rows where they say it themselves. */
  index?: number | undefined;
  itemValue?: unknown;
}

type Rows = readonly MenuRowRecord[];

/** The first row after `position` that can take the focus, else the first one of all. */
export function nextRow(rows: Rows, position: number): number {
  const next = position < 0 ? noRow : findRow(rows, position + 1, 1);
  return next === noRow ? findRow(rows, 0, 1) : next;
}

/** The last row before `position` that can take the focus, else the last one of all. */
export function previousRow(rows: Rows, position: number): number {
  const previous = position < 0 ? noRow : findRow(rows, position - 1, -1);
  return previous === noRow ? findRow(rows, rows.length - 1, -1) : previous;
}

/** Where an arrow key, Home or End leads from a row. */
export function rowByMove(rows: Rows, position: number, key: string): number {
  const isEdge = key === 'Home' || key === 'End';
  const isForward = key === 'ArrowDown' || key === 'Home';
  return (isForward ? nextRow : previousRow)(rows, isEdge ? noRow : position);
}

/** The next row whose text begins with the key, else the first one, else the present row. */
export function rowByKey(rows: Rows, selectedIndex: number, key: string): number {
  const current = Math.max(selectedIndex, 0);
  const beginning = key.toLowerCase();
  const matches = rows.flatMap(({ focusable, textContent }, position) =>
    focusable && textContent.toLowerCase().startsWith(beginning) ? [position] : [],
  );
  return matches.find((position) => position > current) ?? matches[0] ?? current;
}

function findRow(rows: Rows, from: number, step: 1 | -1): number {
  for (let position = from; position >= 0 && position < rows.length; position += step) {
    if (rows[position]?.focusable) return position;
  }
  return noRow;
}
