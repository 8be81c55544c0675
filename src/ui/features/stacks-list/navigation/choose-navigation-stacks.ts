/*
 * Picks the few stacks that the navigation has room for. Archived stacks are dropped, the rest are
 * split into pinned and others, each group is sorted in its own way, and the joined list is
 * filtered and cut to the limit.
 */
import type { Stack } from '#api/records/stack.ts';
import { isNormalLifecycleStack, isStackArchived, isStackPinned } from '#stack-model/stack.ts';
import {
  type LastViewedData,
  SortDirection,
  StackSortOption,
  sortStacks,
  sortStacksByDefault,
} from '#stack-model/stack-order.ts';

export interface SkippedStacks {
  pinnedSkippedCount: number;
  pinnedTotalCount: number;
  lastViewedSkippedCount: number;
  lastViewedTotalCount: number;
}

/** The pinned stacks as the user has put them, then those seen last; and how many have no name. */
export function chooseNavigationStacks(
  stacks: readonly Stack[],
  lastViewed: LastViewedData,
  most: number,
): { shown: Stack[]; skipped: SkippedStacks } {
  // Done before the split, so archived stacks are missing from the counts too.
  const own = stacks.filter((stack) => !isStackArchived(stack));
  const pinned = sortStacksByDefault(own.filter(isStackPinned));
  const byView = { option: StackSortOption.lastViewed, direction: SortDirection.descending };
  const others = sortStacks(
    own.filter((stack) => !isStackPinned(stack)),
    byView,
    lastViewed,
  );
  const isNamed = ({ stack_data }: Stack) => Boolean(stack_data?.name);
  // Filtering comes before the cut, so a stack that can't be shown takes no place: with a limit of
  // 2 and a nameless stack in front, two named ones still appear. The counts cover the whole
  // groups, whatever the limit.
  return {
    shown: [...pinned, ...others]
      .filter((stack) => isNamed(stack) && isNormalLifecycleStack(stack))
      .slice(0, most),
    skipped: {
      pinnedSkippedCount: pinned.filter((stack) => !isNamed(stack)).length,
      pinnedTotalCount: pinned.length,
      lastViewedSkippedCount: others.filter((stack) => !isNamed(stack)).length,
      lastViewedTotalCount: others.length,
    },
  };
}
