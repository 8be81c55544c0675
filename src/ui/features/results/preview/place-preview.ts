/** Pixels to the edges of window and list. */
const margin = 12;

interface Box {
  top: number;
  bottom: number;
  right: number;
}

/** Where the card of a row stands: right of the list, at the height of the row but within the list. */
export function placePreview(
  list: Box,
  row: Pick<Box, 'top' | 'bottom'>,
  card: { width: number; height: number },
  windowWidth: number,
): { left: number; top: number } {
  const left = Math.min(list.right + 4, Math.max(margin, windowWidth - card.width - margin));
  const highest = list.top + margin;
  const lowest = Math.max(highest, list.bottom - margin - card.height);
  const isTooLow = row.top + card.height > list.bottom - margin;
  const top = isTooLow ? Math.min(Math.max(row.bottom - card.height, highest), lowest) : row.top;
  return { left, top: Math.max(top, highest) };
}
