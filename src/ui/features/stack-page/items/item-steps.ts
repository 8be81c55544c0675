/** The items of one section as they stand on the page. */
export interface ItemBlock {
  sectionId: string;
  /** Of its items, in their order. None while the section is closed. */
  ids: readonly string[];
  /** How many items stand in a row: 1 in a list. */
  columns: number;
}

/** Where a key leads from an item: to another one, over the borders of sections. */
export function stepToItem(
  blocks: readonly ItemBlock[],
  from: string,
  key: string,
): string | undefined {
  const shown = blocks.filter(({ ids }) => ids.length > 0);
  const place = shown.findIndex(({ ids }) => ids.includes(from));
  const block = shown[place];
  if (!block) return undefined;
  const { ids, columns } = block;
  const index = ids.indexOf(from);
  const column = index % columns;
  const all = shown.flatMap((one) => one.ids);
  switch (key) {
    case 'Home':
      return all[0];
    case 'End':
      return all.at(-1);
    case 'ArrowLeft':
    case 'ArrowRight':
      // In a list they would do what up and down do.
      return columns === 1 ? undefined : all[all.indexOf(from) + (key === 'ArrowLeft' ? -1 : 1)];
    case 'ArrowDown': {
      const below = index + columns;
      if (below < ids.length) return ids[below];
      const lastRow = Math.floor((ids.length - 1) / columns);
      // A last row that is shorter is still the next one.
      if (Math.floor(index / columns) < lastRow) return ids.at(-1);
      const next = shown[place + 1];
      return next?.ids[Math.min(column, next.columns - 1, next.ids.length - 1)];
    }
    case 'ArrowUp': {
      if (index >= columns) return ids[index - columns];
      const previous = shown[place - 1];
      if (!previous) return undefined;
      const start = Math.floor((previous.ids.length - 1) / previous.columns) * previous.columns;
      return previous.ids[Math.min(start + column, previous.ids.length - 1)];
    }
    default:
      return undefined;
  }
}

/** Where an item goes that is moved by a key: a place between those of a section as they stand. */
export function stepOfMove(
  blocks: readonly ItemBlock[],
  from: string,
  key: string,
): { sectionId: string; position: number } | undefined {
  const place = blocks.findIndex(({ ids }) => ids.includes(from));
  const block = blocks[place];
  if (!block) return undefined;
  const { sectionId, ids, columns } = block;
  const index = ids.indexOf(from);
  const isForward = key === 'ArrowDown' || key === 'ArrowRight';
  if (!isForward && key !== 'ArrowUp' && key !== 'ArrowLeft') return undefined;
  const isSideways = key === 'ArrowLeft' || key === 'ArrowRight';
  if (isSideways && columns === 1) return undefined;
  const step = isSideways ? 1 : columns;
  if (isForward) {
    if (index < ids.length - 1)
      return { sectionId, position: Math.min(index + step + 1, ids.length) };
    const next = blocks[place + 1];
    return next && { sectionId: next.sectionId, position: 0 };
  }
  if (index > 0) return { sectionId, position: Math.max(index - step, 0) };
  const previous = blocks[place - 1];
  return previous && { sectionId: previous.sectionId, position: previous.ids.length };
}
