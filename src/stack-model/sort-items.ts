import type { StackItem } from '#api/records/stack.ts';
import { compareValues } from '#runtime/compare-values.ts';

/** Puts items into the order in which they are shown, in place. Those without a key come last. */
export function sortStackItems(items: StackItem[]): StackItem[] {
  return items.sort(({ sort_key: a }, { sort_key: b }) =>
    a && b ? compareValues(a, b) : Number(!a) - Number(!b),
  );
}
