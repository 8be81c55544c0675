import type { Atom } from 'jotai';
import { buffer, debounceTime, share } from 'rxjs';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { get } from '#mesh/services.ts';
import type { StackItemsChange } from '#services/stacks/contract.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import { followed } from '#ui/page/followed.ts';

/** All stacks of the user, in no order: see `sortStacks`. Undefined until they are loaded. */
export const stacksAtom: Atom<Stack[] | undefined> = followed(() => get('stacks').observeStacks());

export type StackItemsMap = ReadonlyMap<string, readonly StackItem[]>;

/** The items of all stacks that were ever loaded, by `namespace_id`, each list in display order. */
export const stackItemsMapAtom: Atom<StackItemsMap | undefined> = followed(
  () => {
    const change$ = get('stacks').observeStackItems().pipe(share());
    // At first there is a change for each stack.
    return change$.pipe(buffer(change$.pipe(debounceTime(0))));
  },
  undefined as StackItemsMap | undefined,
  withItemsChanges,
);

function withItemsChanges(
  before: StackItemsMap | undefined,
  changes: readonly StackItemsChange[],
): StackItemsMap {
  const after = new Map(before);
  for (const { namespaceId, items, removedFromCache } of changes) {
    if (removedFromCache) after.delete(namespaceId);
    else after.set(namespaceId, sortStackItems([...items]));
  }
  return after;
}
