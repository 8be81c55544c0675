/*
 * Joins the user's own published stacks with the company's published content from the cloud. The
 * hook recomputes when either source changes, and a refresh invalidates only the cloud query.
 */
import { useQuery } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { isPublishedStack, mergePublishedStacks } from '#stack-model/stack.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stacksAtom } from './stack-lists.ts';

/**
 * One constant for the hook and the refresh, so that both mean the same key.
 */
const publishedQuery = cloudQuery('stacksListPublishedContent', {}, { isPersistent: true });

/** The stacks that the whole company sees, the user's own among them. */
export function usePublishedStacks(): { stacks: readonly Stack[]; isLoaded: boolean } {
  const own = useAtomValue(stacksAtom);
  const { data, isSuccess } = useQuery(publishedQuery);
  const stacks = useMemo(() => {
    const contents = data?.contents?.filter((content) => content['.tag'] === 'stack') ?? [];
    return mergePublishedStacks(own?.filter(isPublishedStack) ?? [], contents).filter(
      isPublishedStack,
    );
  }, [own, data]);
  // `isLoaded` speaks only of the cloud's answer: own published stacks can be listed while it is
  // still false.
  return { stacks, isLoaded: isSuccess };
}

/** After a stack was published, hidden or deleted. */
export function refreshPublishedStacks(): Promise<void> {
  return queryClient.invalidateQueries({ queryKey: publishedQuery.queryKey });
}
