import type { StackItem } from '#api/records/stack.ts';
import { compareValues } from '#runtime/compare-values.ts';

/** Puts items into the order in which they are shown, in place. Those without a key come last. */
export function sortStackItems<Item extends StackItem>(
  items: Item[],
  keyOf: (item: Item) => string | undefined = ({ sort_key }) => sort_key,
): Item[] {
  return items.sort((one, other) => {
    const [a, b] = [keyOf(one), keyOf(other)];
    return a && b ? compareValues(a, b) : Number(!a) - Number(!b);
  });
}
