/*
 * Loads the cloud's stack list page by page, loads the pinned stacks in full beside it, and asks
 * for the first members of the stacks in both. The queries decide which stacks appear and in what
 * order; each row is then passed through withOwnRecord with the matching stack from stacksAtom,
 * and through withMembers. Apart from that, a change among the user's own stacks refreshes the
 * lists after a short delay. Requests go through fetchPage and fetchMembers, which log a failure
 * and throw it on for the query to handle.
 */
import { useInfiniteQuery, useQueries, useQuery, useQueryClient } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect, useMemo, useRef } from 'react';
import type { Stack, StackListFilter, StackSharingMember } from '#api/records/stack.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isDefined } from '#runtime/present-values.ts';
import { isStackArchived } from '#stack-model/stack.ts';
import type { StackSortPreference } from '#stack-model/stack-order.ts';
import {
  listedMembersKey,
  pinnedStacksKey,
  refreshStackLists,
  type StackListPage,
  stackListKey,
  stacksAtom,
} from '#ui/features/stacks/entry.ts';
import { adaptStackListItem, withOwnRecord } from './list-item.ts';
import { type ServerSort, stacksListServerSort } from './server-sort.ts';
import { serverFilterOf } from './stack-filter.ts';

const log = tagged('stacks-list');

/** Fills a tall window; the next page is asked for before its end comes into view. */
const pageSize = 50;
const membersPerStack = 5;

const retryOnce = { retry: 1 };

async function fetchPage(
  argument: Omit<RouteArgument<'stacksV2ListStacks'>, 'stack_types' | 'count'>,
): Promise<StackListPage> {
  try {
    const answer = await getp('hvk-api').callApiV2('stacksV2ListStacks', {
      stack_types: { all: true },
      count: pageSize,
      ...argument,
    });
    const { stacks = [], cursor, has_more: hasMore = false } = answer;
    // An absent cursor is left out, and an answer without has_more counts as the last page.
    return { stacks: stacks.map(adaptStackListItem), ...(cursor && { cursor }), hasMore };
  } catch (error) {
    log.errorRemoteNoPii('stacksV2ListStacks failed', error);
    // Thrown again so that the query can retry and report the error; a value returned here would
    // be cached as a success.
    throw error;
  }
}

interface ListOrder extends Omit<ServerSort, 'isClientOnly'> {
  filter?: StackListFilter | undefined;
}

function useStacksV2ListQuery({ filter, sortBy, sortDirection }: ListOrder, enabled: boolean) {
  // The key holds tags with a word for an absent value, so a list without filter or sorting ends
  // in 'all', 'default', 'default'. A new argument that changes the answer needs its place in the
  // key, or different lists would share one cache entry.
  const tag = (value: { '.tag': string } | undefined, none: string) => value?.['.tag'] ?? none;
  return useInfiniteQuery({
    queryKey: [
      ...stackListKey,
      ...[tag(filter, 'all'), tag(sortBy, 'default'), tag(sortDirection, 'default')],
    ],
    queryFn: ({ pageParam }) =>
      fetchPage({
        ...(filter && { filter }),
        ...(sortBy && { sort_by: sortBy }),
        ...(sortDirection && { sort_direction: sortDirection }),
        ...(pageParam && { cursor: pageParam }),
      }),
    initialPageParam: undefined as string | undefined,
    // Undefined makes hasNextPage false, so an answer that claims more but brings no cursor also
    // ends the list.
    getNextPageParam: ({ hasMore, cursor }) => (hasMore ? cursor : undefined),
    enabled,
    ...retryOnce,
  });
}

/** All that the user has pinned, as they have put them. */
function usePinnedQuery(enabled: boolean) {
  return useQuery({
    queryKey: pinnedStacksKey,
    async queryFn() {
      const stacks: Stack[] = [];
      // The first request carries no cursor, each later one that of the page before. With full
      // pages of 50, 120 pinned stacks take three requests. If one fails, the whole query fails,
      // and no partial list is cached.
      for (let cursor: string | undefined, hasMore = true; hasMore; ) {
        const page = await fetchPage({ filter: { '.tag': 'pinned' }, ...(cursor && { cursor }) });
        stacks.push(...page.stacks);
        cursor = page.cursor;
        // Without a cursor the next request would ask for the first page again, and the loop might
        // not end.
        hasMore = page.hasMore && cursor !== undefined;
      }
      return stacks;
    },
    enabled,
    ...retryOnce,
  });
}

type Members = ReadonlyMap<string, StackSharingMember[]>;

/** The first members of many stacks, asked for once for each group. */
function useStackListMembers(groups: readonly (readonly Stack[])[]): Members {
  const idsOf = (stacks: readonly Stack[]) =>
    stacks.map(({ sharing_id }) => sharing_id).filter(isDefined);
  // The pinned stacks may be a whole page by themselves.
  const distinct = new Map(groups.map((stacks) => [idsOf(stacks).join(), idsOf(stacks)]));
  // Each page has its own query, so loading another page asks for the new members only. Groups
  // with the same ids in the same order share one entry in the map, which keeps two queries from
  // having the same key.
  return useQueries({
    queries: [...distinct.values()]
      .filter((ids) => ids.length > 0)
      .map((ids) => ({
        queryKey: [...listedMembersKey, ids],
        queryFn: () => fetchMembers(ids),
        // Members change less often than the lists, which are asked for after every edit.
        staleTime: 30_000,
        ...retryOnce,
      })),
    combine: joinMembers,
  });
}

async function fetchMembers(ids: string[]) {
  try {
    const answer = await getp('hvk-api').callApiV2('stacksV2BatchGetStackMembers', {
      stack_ids: ids,
      limit: membersPerStack,
    });
    // A query function must not return undefined, so an answer without stacks becomes an empty
    // list.
    return answer.stacks ?? [];
  } catch (error) {
    log.errorRemoteNoPii('stacksV2BatchGetStackMembers failed', error);
    throw error;
  }
}

interface MembersAnswer {
  data?: { stack_id?: string; members?: StackSharingMember[] }[] | undefined;
}

/**
 * Groups that are loading or have failed add nothing, so the others can show their members
 * already. If two answers name the same stack, the later one wins. The function stands outside the
 * hook to keep its identity: an inline one would build a new Map at each render and undo the memos
 * that depend on it.
 */
function joinMembers(answers: readonly MembersAnswer[]): Members {
  return new Map(
    answers.flatMap(({ data = [] }) =>
      data.flatMap(({ stack_id, members = [] }) =>
        stack_id ? [[stack_id, members] as const] : [],
      ),
    ),
  );
}

/**
 * A stack for which nothing was found is returned as the same object, with the members it already
 * had.
 */
function withMembers(stack: Stack, members: Members): Stack {
  const found = members.get(stack.sharing_id ?? '');
  return found ? { ...stack, sharing_data: { ...stack.sharing_data, members: found } } : stack;
}

/** Milliseconds: several stacks may come at once. */
const changeDelay = 300;

/**
 * The cloud's lists don't tell when a stack has come, gone or been archived elsewhere; the user's own
 * stacks do.
 */
function useRefreshWithOwnStacks(own: readonly Stack[] | undefined): void {
  const client = useQueryClient();
  // Sorted ids, marked when archived: stacks b and a, the latter archived, give "a archived,b". A
  // new name or another order leaves the string as it was and causes no refresh.
  const places = useMemo(
    () =>
      own
        ?.map((stack) => `${stack.sharing_id}${isStackArchived(stack) ? ' archived' : ''}`)
        .sort()
        .join(),
    [own],
  );
  const known = useRef(places);
  useEffect(() => {
    // The first loaded list is only remembered, as nothing has changed yet.
    known.current ??= places;
    if (known.current === places) return;
    // The known places move on only when the timer fires. A further change within the delay starts
    // the wait anew, and a change undone within it refreshes nothing.
    const timer = setTimeout(() => {
      known.current = places;
      void refreshStackLists(client);
    }, changeDelay);
    return () => clearTimeout(timer);
  }, [places, client]);
}

/**
 * Constants, because a new empty array at each render would make the memos below run every time.
 */
const noPages: readonly StackListPage[] = [];
const noStacks: readonly Stack[] = [];

/** The cloud's list, page by page, and the pinned stacks, both with the first members of each. */
export function useStacksV2List(
  filter: number,
  sort: StackSortPreference | undefined,
  enabled: boolean,
) {
  const { isClientOnly, ...order } = stacksListServerSort(sort);
  const list = useStacksV2ListQuery({ filter: serverFilterOf(filter), ...order }, enabled);
  const pinned = usePinnedQuery(enabled);
  const { data, hasNextPage, isFetching, isFetchingNextPage, isError, fetchNextPage } = list;
  // With isClientOnly set, the remaining pages are fetched one after another without scrolling. An
  // error ends the chain, which would otherwise ask for the failing page again and again.
  const mustLoadAll = isClientOnly && data !== undefined && hasNextPage && !isError;
  useEffect(() => {
    // A fetch under way is waited for, since fetchNextPage would by default cancel it. Its end
    // changes isFetching, which runs this effect for the next page.
    if (mustLoadAll && !isFetching) void fetchNextPage();
  }, [mustLoadAll, isFetching, fetchNextPage]);

  const pages = data?.pages ?? noPages;
  const pinnedRows = pinned.data ?? noStacks;
  const groups = useMemo(
    () => [...pages.map(({ stacks }) => stacks), pinnedRows],
    [pages, pinnedRows],
  );
  const members = useStackListMembers(groups);
  const ownStacks = useAtomValue(stacksAtom);
  useRefreshWithOwnStacks(ownStacks);
  const own = useMemo(
    () => new Map(ownStacks?.map((stack) => [stack.sharing_id, stack])),
    [ownStacks],
  );

  const pinnedStacks = useMemo(
    () =>
      pinnedRows.map((row) => {
        const stack = withMembers(withOwnRecord(row, own.get(row.sharing_id)), members);
        // Being in the pinned answer decides: is_pinned is set last, over what the row or the own
        // record says.
        return { ...stack, user_data: { ...stack.user_data, is_pinned: true } };
      }),
    [pinnedRows, own, members],
  );
  // A row that is also pinned takes the object from pinnedStacks, so both lists show the same
  // record. Undefined means that no page has come yet, unlike an empty list.
  const stacks = useMemo(() => {
    if (!data) return undefined;
    const pinnedById = new Map(pinnedStacks.map((stack) => [stack.sharing_id, stack]));
    return pages
      .flatMap((page) => page.stacks)
      .map(
        (row) =>
          pinnedById.get(row.sharing_id) ??
          withMembers(withOwnRecord(row, own.get(row.sharing_id)), members),
      );
  }, [data, pages, pinnedStacks, own, members]);

  // A later page or refetch that fails leaves the loaded stacks in view; isError is given out only
  // when there is no data at all.
  return {
    stacks,
    pinnedStacks,
    isLoading: list.isLoading || pinned.isLoading,
    isError: isError && !data,
    hasNextPage,
    isFetching,
    isFetchingNextPage,
    fetchNextPage,
  };
}
