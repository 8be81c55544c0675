interface Identified {
  id: string;
}

/** The item takes the place of the one with its id, or the last one. */
export function putById<Item extends Identified>(list: readonly Item[] = [], item: Item): Item[] {
  const place = list.findIndex(({ id }) => id === item.id);
  return place < 0 ? [...list, item] : list.with(place, item);
}

export function withoutId<Item extends Identified>(list: readonly Item[], id: string): Item[] {
  return list.filter((item) => item.id !== id);
}
