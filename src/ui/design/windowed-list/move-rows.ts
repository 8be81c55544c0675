/**
 * The items in their new order. `index` is the place between the rows as they stand: 0 is before
 * the first, the number of rows after the last.
 */
export function moveRows<Item>(
  items: readonly Item[],
  moved: readonly Item[],
  index: number,
): Item[] {
  const isMoved = new Set(moved);
  const stays = (item: Item) => !isMoved.has(item);
  return [...items.slice(0, index).filter(stays), ...moved, ...items.slice(index).filter(stays)];
}
