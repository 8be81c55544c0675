export type RowKey = string;

/** What a range starts from: the row chosen last without the Shift key, and its last range. */
export interface RangeStart {
  anchor: RowKey | undefined;
  lastRange: readonly RowKey[];
}

export const noRangeStart: RangeStart = { anchor: undefined, lastRange: [] };

/**
 * The selection after a row was chosen. With the Shift key the rows from the anchor to this one are
 * in it, in place of the range chosen before; without, the row changes sides.
 */
export function chooseRow({
  selected,
  keys,
  key,
  start,
  isRange,
}: {
  selected: ReadonlySet<RowKey>;
  /** Of all rows that can be chosen, in their order. */
  keys: readonly RowKey[];
  key: RowKey;
  start: RangeStart;
  isRange: boolean;
}): { selected: ReadonlySet<RowKey>; start: RangeStart } {
  const next = new Set(selected);
  const { anchor, lastRange } = start;
  const [from, to] = [anchor === undefined ? -1 : keys.indexOf(anchor), keys.indexOf(key)];
  if (isRange && anchor !== key && from >= 0 && to >= 0) {
    const range = keys.slice(Math.min(from, to), Math.max(from, to) + 1);
    for (const old of lastRange) if (old !== anchor) next.delete(old);
    for (const chosen of range) next.add(chosen);
    return { selected: next, start: { anchor, lastRange: range } };
  }
  if (!next.delete(key)) next.add(key);
  return { selected: next, start: { anchor: key, lastRange: [] } };
}
