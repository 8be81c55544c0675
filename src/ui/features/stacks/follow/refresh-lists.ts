import type { QueryClient } from '@tanstack/react-query';
import type { createStore } from 'jotai';
import type { Stack } from '#api/records/stack.ts';
import { listedMembersKey, refreshStackLists } from '../lists/list-pages.ts';
import { stacksAtom } from '../lists/stack-lists.ts';

/**
 * Has the lists asked for again that the cloud makes, whenever the stacks have changed: they hold names,
 * counts and faces, which the service's stacks don't tell. Returns what ends it.
 */
export function refreshListsOnChange(
  store: ReturnType<typeof createStore>,
  client: QueryClient,
): () => void {
  let known: string | undefined;
  const compare = () => {
    const stacks = store.get(stacksAtom);
    const before = known;
    known = stacks && describe(stacks);
    if (before === undefined || known === before) return;
    void refreshStackLists(client);
    void client.invalidateQueries({ queryKey: listedMembersKey });
  };
  const end = store.sub(stacksAtom, compare);
  // Others may have read them before.
  compare();
  return end;
}

/** Tells which stacks there are, and of which time. */
function describe(stacks: readonly Stack[]): string {
  return JSON.stringify(
    stacks.map(({ namespace_id, max_hlc_micros }) => [namespace_id, max_hlc_micros]),
  );
}
