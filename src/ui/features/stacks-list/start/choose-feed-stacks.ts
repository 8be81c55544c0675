import type { Stack } from '#api/records/stack.ts';
import {
  isNormalLifecycleStack,
  isShortcutItem,
  isStackArchived,
  isSuggestedStack,
} from '#stack-model/stack.ts';
import { hasItemUrl } from '#stack-model/stack-summaries.ts';
import type { StackItemsMap } from '#ui/features/stacks/entry.ts';

/** The newest suggestions first, then the user's own stacks in their order; none that is empty. */
export function chooseFeedStacks(
  stacks: readonly Stack[],
  items: StackItemsMap | undefined,
  mostSuggested: number,
): Stack[] {
  const filled = stacks.filter((stack) => {
    // Until its items are loaded a stack counts as filled: it would only come later.
    const known = items?.get(stack.namespace_id ?? stack.sharing_id ?? '');
    return known?.some((item) => isShortcutItem(item) && hasItemUrl(item)) ?? true;
  });
  const age = ({ created_time_utc_ms = 0 }: Stack) => created_time_utc_ms;
  return [
    ...filled
      .filter(isSuggestedStack)
      .sort((a, b) => age(b) - age(a))
      .slice(0, mostSuggested),
    ...filled.filter((stack) => isNormalLifecycleStack(stack) && !isStackArchived(stack)),
  ];
}
