import { useAtomValue } from 'jotai';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { stackItemsMapAtom, stacksAtom } from './stack-lists.ts';

/** The first of the user's stacks that is wanted, with its items if this device has them. */
export function useLocalStackWithItems(
  enabled: boolean,
  isWanted: (stack: Stack) => boolean,
): { stack: Stack | undefined; items: readonly StackItem[] | undefined } {
  const stacks = useAtomValue(stacksAtom);
  const items = useAtomValue(stackItemsMapAtom);
  const stack = enabled ? stacks?.find(isWanted) : undefined;
  return { stack, items: items?.get(stack?.namespace_id ?? '') };
}
