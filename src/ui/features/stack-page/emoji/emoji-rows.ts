import type { EmojiChoice } from './emoji-choices.ts';

/** Choices side by side, and the height of their row and of a heading in pixels. */
export const columnCount = 8;
const rowHeight = 36;
const headingHeight = 28;

export interface EmojiRow {
  key: string;
  /** Pixels from the top of all rows. */
  top: number;
  height: number;
  heading?: string;
  choices: readonly EmojiChoice[];
  /** The place of the row's first choice among all choices. */
  start: number;
}

export interface ShownGroup {
  heading?: string;
  choices: readonly EmojiChoice[];
}

/** Lays groups out in rows: there are too many choices to draw those that nobody sees. */
export function layOutEmoji(groups: readonly ShownGroup[]): EmojiRow[] {
  const rows: EmojiRow[] = [];
  let top = 0;
  let start = 0;
  const add = (height: number, row: Omit<EmojiRow, 'top' | 'height' | 'start'>) => {
    rows.push({ ...row, top, height, start });
    top += height;
    start += row.choices.length;
  };
  for (const [index, { heading, choices }] of groups.entries()) {
    if (choices.length === 0) continue;
    if (heading) add(headingHeight, { key: `${index}`, heading, choices: [] });
    for (let from = 0; from < choices.length; from += columnCount) {
      const row = choices.slice(from, from + columnCount);
      add(rowHeight, { key: `${index}.${from}`, choices: row });
    }
  }
  return rows;
}

export type EmojiStep = 'left' | 'right' | 'up' | 'down';

/** Where an arrow key leads from one choice: rows may be shorter than the one before. */
export function stepInEmoji(rows: readonly EmojiRow[], from: number, step: EmojiStep): number {
  const lines = rows.filter(({ choices }) => choices.length > 0);
  const last = lines.at(-1);
  if (!last) return -1;
  const count = last.start + last.choices.length;
  if (from < 0) return 0;
  if (step === 'left') return Math.max(from - 1, 0);
  if (step === 'right') return Math.min(from + 1, count - 1);
  const line = lines.findIndex(({ start, choices }) => from < start + choices.length);
  const target = lines[line + (step === 'down' ? 1 : -1)];
  if (!target) return from;
  const column = from - (lines[line]?.start ?? 0);
  return target.start + Math.min(column, target.choices.length - 1);
}
