/** Pixels: a button of the menu, and the space to the text. */
const item = 42;
const gap = 8;

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * Where the menu of a selected text has room: above, beside, or below it. All in pixels from the corner of the
 * page.
 *
 * @param first what is selected of the first line
 */
export function placeSelectionMenu(
  page: { width: number; height: number },
  selection: Box,
  first: Box,
  itemCount: number,
): { x: number; y: number } {
  const { x, y, width, height } = selection;
  const extent = item * itemCount;
  const [middleX, middleY] = [x + width / 2 - item / 2, y + height / 2 - extent / 2];
  if (y >= item + gap) return { x: middleX, y: y - item - gap };
  if (page.width - x - width >= extent) return { x: x + width + gap, y: middleY };
  if (x >= extent) return { x: x - extent - gap, y: middleY };
  if (page.height - y - height >= item) return { x: middleX, y: y + height + gap };
  return { x: first.x + first.width / 2 - item / 2, y: first.y + first.height + gap };
}
