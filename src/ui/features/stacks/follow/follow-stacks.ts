import type { QueryClient } from '@tanstack/react-query';
import type { createStore } from 'jotai';
import type { Stack } from '#api/records/stack.ts';
import type { StackDetails } from '../detail/stack-details.ts';
import { listedMembersKey, refreshStackLists } from '../lists/list-pages.ts';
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
  let described: string | undefined;
  const takeStacks = () => {
    const stacks = store.get(stacksAtom);
    details.applyUpdatedStacksToPreviewCaches(stacks ?? []);
    const before = described;
    described = stacks && describe(stacks);
    if (before !== undefined && described !== before) refreshLists(details.client);
  };
  const ends = [store.sub(stacksAtom, takeStacks), store.sub(stackItemsMapAtom, takeItems)];
  // Others may have read them before.
  takeStacks();
  takeItems();
  return () => {
    for (const end of ends) end();
  };
}

/** Tells which stacks there are, and of which time. */
function describe(stacks: readonly Stack[]): string {
  return JSON.stringify(
    stacks.map(({ namespace_id, max_hlc_micros }) => [namespace_id, max_hlc_micros]),
  );
}

/** The lists that the cloud makes hold names, counts and faces, which the service's stacks don't tell. */
function refreshLists(client: QueryClient): void {
  void refreshStackLists(client);
  void client.invalidateQueries({ queryKey: listedMembersKey });
}
