import type { createStore } from 'jotai';
import { type StackDetails, stackDetails } from '../detail/stack-details.ts';
import { type StackItemsMap, stackItemsMapAtom, stacksAtom } from '../lists/stack-lists.ts';

type Store = ReturnType<typeof createStore>;

/**
 * Brings what the stacks service tells into the details that pages show. Returns what ends it.
 *
 * @param known items that were told before there were details: only others are news.
 */
export function followStacks(
  store: Store,
  known?: StackItemsMap,
  details: StackDetails = stackDetails,
): () => void {
  let last = known;
  const takeItems = () => {
    const items = store.get(stackItemsMapAtom);
    for (const [namespaceId, list] of items ?? []) {
      if (last?.get(namespaceId) !== list)
        details.applyServiceItemsToPreviewCaches(namespaceId, list);
    }
    last = items;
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
