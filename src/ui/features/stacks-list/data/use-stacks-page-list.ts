import { useAtomValue } from 'jotai';
import { useMemo, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { isStackArchived, isStackPinned } from '#stack-model/stack.ts';
import {
  StackSortOption,
  type StackSortPreference,
  sortStacks,
  sortStacksByDefault,
} from '#stack-model/stack-order.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import {
  stacksAtom,
  usePublishedStacks,
  useStackLastViewedData,
  useStacksListV2Enabled,
} from '#ui/features/stacks/entry.ts';
import { passesStackFilter, StackPageFilter } from './stack-filter.ts';
import { useStacksV2List } from './use-stacks-v2-list.ts';

export interface StacksPageList {
  /** Undefined until the first stacks are loaded. */
  stacks: readonly Stack[] | undefined;
  pinnedStacks: readonly Stack[];
  isInitialLoad: boolean;
  /** Another filter or order is loading after something was shown. */
  isFilterLoading: boolean;
  /** The user has no stacks at all. */
  isEmpty: boolean;
  isError: boolean;
  /** Another page can be asked for now. */
  canFetchNextPage: boolean;
  isFetchingNextPage: boolean;
  fetchNextPage: () => void;
}

/**
 * What the page of all stacks shows.
 *
 * @param sort undefined until the settings have arrived.
 */
export function useStacksPageList(
  sort: StackSortPreference | undefined,
  filter: number,
): StacksPageList {
  const isPaged = useStacksListV2Enabled();
  const lastViewed = useStackLastViewedData();
  const own = useAtomValue(stacksAtom);
  const published = usePublishedStacks();
  const v2 = useStacksV2List(filter, sort, isPaged && sort !== undefined);
  // Without the cloud there is still what this device has.
  const isV2 = isPaged && !(v2.isError && own?.length);
  const [hasLoaded, setHasLoaded] = useState(false);
  if (isV2 && !hasLoaded && (v2.stacks?.length || v2.pinnedStacks.length)) setHasLoaded(true);

  const isCompany = filter === StackPageFilter.company;
  const isByLastView = sort?.option === StackSortOption.lastViewed && sort.direction !== undefined;
  const isAllLoaded = v2.stacks !== undefined && !v2.hasNextPage && !v2.isFetchingNextPage;
  const stacks = useMemo(() => {
    if (isCompany) return published.stacks;
    const passing = own?.filter((stack) => passesStackFilter(stack, filter));
    if (isV2) {
      if (!v2.stacks) return undefined;
      // The cloud's list can't have those that it has still to make.
      const waiting = passing?.filter(({ sharing_id }) => isTemporaryId(sharing_id)) ?? [];
      const all = waiting.length > 0 ? [...waiting, ...v2.stacks] : v2.stacks;
      return sort && isByLastView && isAllLoaded ? sortStacks(all, sort, lastViewed) : all;
    }
    return passing && sortStacks(passing, sort ?? {}, lastViewed);
  }, [
    isCompany,
    published.stacks,
    isV2,
    v2.stacks,
    sort,
    isByLastView,
    isAllLoaded,
    lastViewed,
    own,
    filter,
  ]);
  const pinnedStacks = useMemo(() => {
    const pinned = isV2 ? v2.pinnedStacks : sortStacksByDefault(own?.filter(isStackPinned) ?? []);
    return pinned.filter((stack) => !isStackArchived(stack));
  }, [isV2, v2.pinnedStacks, own]);

  const isLoading = sort === undefined || (isV2 ? v2.isLoading && !isCompany : own === undefined);
  const isInitialLoad = isLoading && !hasLoaded;
  return {
    stacks,
    pinnedStacks,
    isInitialLoad,
    isFilterLoading: isLoading && hasLoaded,
    isEmpty:
      !isInitialLoad &&
      (isV2 ? !isCompany && !hasLoaded && stacks?.length === 0 : !own || own.length === 0),
    isError: isV2 && !isCompany && v2.isError,
    // Who renews the list breaks off the next page, which has to be asked for again afterwards.
    canFetchNextPage: isV2 && !isCompany && v2.hasNextPage && !v2.isFetching,
    isFetchingNextPage: v2.isFetchingNextPage,
    fetchNextPage: () => void v2.fetchNextPage(),
  };
}
