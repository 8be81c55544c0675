import { useMemo } from 'react';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { isShortcutItem } from '#stack-model/stack.ts';

/** The same object for as long as it is the same stack, whatever changes in it. */
export function useStableStack(stack: Stack | undefined): Stack | undefined {
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another stack is another one.
  return useMemo(() => stack, [stack?.namespace_id, stack !== undefined]);
}

/** The same list for as long as it has the same links. */
export function useStableStackItems<Items extends readonly StackItem[]>(
  items: Items | undefined,
): Items | undefined {
  const links = items?.map((item) => (isShortcutItem(item) ? item.url : '')).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the links tell.
  return useMemo(() => items, [links, items !== undefined]);
}
