import { useQuery } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect, useMemo } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { SuggestedStack } from '#services/browser-data/contract.ts';
import { isSuggestedStack } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { stacksAtom } from '../lists/stack-lists.ts';

const log = tagged('suggested-stacks');
const none: readonly SuggestedStack[] = [];

/** Stacks that the user's bookmarks would make, each name once. */
export function useBrowserSuggestedStacks(): readonly SuggestedStack[] {
  const isOffered = useFeatureEnabled('vesk_2025_10_03_time_to_value_stacks');
  const { data, error } = useQuery({
    queryKey: ['browserSuggestedStacks'],
    queryFn: () => getp('pelloc-browser-data').getSuggestedStacks(),
    enabled: isOffered,
    refetchOnMount: 'always',
  });
  useEffect(() => {
    if (error) log.errorRemoteNoPii('Failed to fetch desktop suggested stacks', error);
  }, [error]);
  return useMemo(() => {
    if (!isOffered || !data) return none;
    const byName = Map.groupBy(data, ({ stack_data }) => stack_data.name);
    return [...byName.values()].flatMap(([first]) => first ?? []);
  }, [isOffered, data]);
}

/**
 * Those to show beside the user's stacks: none that the user has already, and none at all while the
 * cloud has better ones.
 *
 * @param filter what the list shows; 0 is all.
 */
export function useVisibleBrowserSuggestedStacks(filter = 0): readonly SuggestedStack[] {
  const suggested = useBrowserSuggestedStacks();
  const stacks = useAtomValue(stacksAtom);
  return useMemo(() => {
    if (filter !== 0 || !stacks || stacks.some(isSuggestedStack)) return none;
    const names = new Set(stacks.map((stack) => getStackName(stack)));
    return suggested.filter(({ stack_data }) => !names.has(stack_data.name));
  }, [filter, stacks, suggested]);
}
