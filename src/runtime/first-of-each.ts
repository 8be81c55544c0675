/**
 * The first item of each thing that goes by several names: whatever shares a name with an earlier item, or
 * with the known ones, is the same again.
 */
export function firstOfEach<Item>(
  items: readonly Item[],
  namesOf: (item: Item) => readonly string[],
  known: Iterable<string> = [],
): Item[] {
  const seen = new Set(known);
  return items.filter((item) => {
    const names = namesOf(item);
    const isNew = !names.some((name) => seen.has(name));
    for (const name of names) seen.add(name);
    return isNew;
  });
}
