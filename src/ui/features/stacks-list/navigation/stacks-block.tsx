import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { stacksAtom, useStackLastViewedData } from '#ui/features/stacks/entry.ts';
import { chooseNavigationStacks } from './choose-navigation-stacks.ts';
import { CollapsedStacks } from './collapsed-stacks.tsx';
import { NavStacksList } from './nav-stacks-list.tsx';
import { useSkippedWarning } from './use-skipped-warning.ts';

/** In a lower window fewer stacks leave room for the chats. */
const lowWindow = '(max-height: 864px)';

/** The user's pinned stacks and those seen last, in the navigation. */
export function StacksBlock({ isCollapsed }: { isCollapsed: boolean }) {
  const isLow = useMediaQuery(lowWindow);
  const stacks = useAtomValue(stacksAtom);
  const lastViewed = useStackLastViewedData();
  const most = isLow ? 2 : 5;
  const { shown, skipped } = useMemo(
    () => chooseNavigationStacks(stacks ?? [], lastViewed, isCollapsed ? 7 : most),
    [stacks, lastViewed, isCollapsed, most],
  );
  useSkippedWarning(skipped);
  return isCollapsed ? (
    <CollapsedStacks stacks={shown} />
  ) : (
    <NavStacksList stacks={stacks && shown} />
  );
}
