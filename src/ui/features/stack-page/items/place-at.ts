/*
 * Turns a point of the window into a position from 0 to count and a line that shows it, measured
 * from the list's own top and left. A list needs only the row height; a grid works out the row,
 * then measures the cards drawn in it.
 */
import { cardGap, cardHeight, rowGap } from './stack-item-grid-card.css.ts';
import { rowHeight } from './stack-item-row.css.ts';
import type { DropPlace } from './use-item-drop.ts';

/** The place between the items of a list or a grid that is nearest to a point of the window. */
export function placeAt(
  list: HTMLElement,
  { count, columns }: { count: number; columns: number | undefined },
  { clientX, clientY }: { clientX: number; clientY: number },
): DropPlace {
  const box = list.getBoundingClientRect();
  const y = clientY - box.top;
  const within = (value: number, most: number) => Math.min(Math.max(value, 0), most);
  if (!columns) {
    // Rounding makes the middle of a row the divide: its upper half means before it, its lower
    // half after it.
    const position = within(Math.round(y / rowHeight), count);
    return { position, line: { top: position * rowHeight, isUpright: false } };
  }
  const step = cardHeight + rowGap;
  const row = within(Math.floor(y / step), Math.ceil(count / columns) - 1);
  const cards = [...(list.querySelector(`[data-row="${row}"]`)?.children ?? [])].map((card) =>
    card.getBoundingClientRect(),
  );
  // The first card whose middle is right of the pointer; without one, the end of the row. With 3
  // columns, the end of row 0 and the start of row 1 are both position 3, and only the line
  // differs.
  const next = cards.findIndex(({ left, width }) => clientX < left + width / 2);
  const column = next < 0 ? cards.length : next;
  const nextCard = cards[column];
  const edge = nextCard
    ? nextCard.left - (column > 0 ? cardGap / 2 : 0)
    : (cards.at(-1)?.right ?? box.left);
  return {
    position: row * columns + column,
    line: { top: row * step, left: edge - box.left, isUpright: true },
  };
}
