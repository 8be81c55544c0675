import type { createStore } from 'jotai';
import type { StackDetails } from '../detail/stack-details.ts';
import { type StackItemsMap, stackItemsMapAtom, stacksAtom } from '../lists/stack-lists.ts';

type Store = ReturnType<typeof createStore>;

/** Brings what the stacks service tells into the details that pages show. Returns what ends it. */
export function followStacks(store: Store, details: StackDetails): () => void {
  let known: StackItemsMap | undefined;
  const takeItems = () => {
    const items = store.get(stackItemsMapAtom);
    for (const [namespaceId, list] of items ?? []) {
      if (known?.get(namespaceId) !== list)
        details.applyServiceItemsToPreviewCaches(namespaceId, list);
    }
    known = items;
  };
  const takeStacks = () => details.applyUpdatedStacksToPreviewCaches(store.get(stacksAtom) ?? []);
  const ends = [store.sub(stacksAtom, takeStacks), store.sub(stackItemsMapAtom, takeItems)];
  // Others may have read them before.
  takeStacks();
  takeItems();
  return () => {
    for (const end of ends) end();
  };
}
