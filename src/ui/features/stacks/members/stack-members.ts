/*
 * Loads the members of a stack, either the first page alone or page after page, and keeps them in
 * the query cache. The two hooks use separate cache entries, but the paged one starts from the
 * first page if that is there. Preloading fills the same entry that the first-page hook reads.
 * Requests share one retry rule, and the hooks send none for a missing or temporary stack id.
 */
import { type QueryClient, queryOptions, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { isApiResponseError } from '#api/api-response-error.ts';
import type { StackSharedLink, StackSharingMember } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stackDetailKeys } from '../detail/stack-detail-keys.ts';

const log = tagged('stack-members');

/** Milliseconds. */
const freshMs = 30_000;

export interface StackMemberPage {
  members: StackSharingMember[];
  /** The link of the stack. Some pages come without it. */
  sharedLink?: StackSharedLink;
  /** Absent on the last page. */
  nextCursor?: string;
}

export interface StackMembersOptions {
  /** The share id of the stack. */
  stackId: string | undefined;
  /**
   * True isn't enough: the stack also needs an id that isn't temporary.
   */
  enabled: boolean;
  /** "always" also asks when the answer is fresh. */
  refetchOnMount?: boolean | 'always';
  /** Milliseconds for which an answer is fresh. */
  staleTime?: number;
}

export async function listStackMembersV2(request: {
  stackId: string | undefined;
  cursor?: string | undefined;
}): Promise<StackMemberPage> {
  const { stackId, cursor } = request;
  // The hooks stay disabled without an id, so this meets other callers, and an empty id too.
  if (!stackId) throw new Error('stacksV2ListStackMembers missing stackId');
  const answer = await getp('hvk-api').callApiV2('stacksV2ListStackMembers', {
    stack_id: stackId,
    ...(cursor && { cursor }),
  });
  // An empty cursor is left out like a missing one, which makes this the last page.
  const { members = [], shared_link, next_cursor } = answer;
  return {
    members,
    ...(shared_link && { sharedLink: shared_link }),
    ...(next_cursor && { nextCursor: next_cursor }),
  };
}

/**
 * Key and request stand together here, so that preloading and `useStackMembers` can't drift apart.
 */
function membersQuery(stackId: string | undefined) {
  return queryOptions({
    queryKey: stackDetailKeys.members(stackId ?? ''),
    queryFn: () => listStackMembersV2({ stackId }),
    staleTime: freshMs,
    retry: retryOnceUnlessRefused,
  });
}

/** Loads them beside a stack, so that they are there when its page asks. */
export function preloadStackMembers(client: QueryClient, shareId: string): void {
  // Asks nothing while the cached answer is younger than `freshMs`. A failure is only logged, as
  // nobody awaits this.
  client.fetchQuery(membersQuery(shareId)).catch((error: unknown) => {
    log.errorRemoteNoPii('stacksV2ListStackMembers preload failed', error);
  });
}

/** The first members of a stack. */
export function useStackMembers(options: StackMembersOptions) {
  const { stackId, enabled, refetchOnMount = true, staleTime = freshMs } = options;
  // The options after the spread win, so a caller's `staleTime` replaces the default one.
  const query = useQuery({
    ...membersQuery(stackId),
    refetchOnMount,
    staleTime,
    enabled: enabled && Boolean(stackId) && !isTemporaryId(stackId),
  });
  const { members, sharedLink, nextCursor } = query.data ?? {};
  return { ...query, members, sharedLink, nextCursor };
}

/** All of them, page by page. Begins with what `useStackMembers` has. */
export function useStackMembersPages(options: StackMembersOptions) {
  const { stackId, enabled, refetchOnMount = true, staleTime = freshMs } = options;
  // Used only while the paged entry has no data yet. Its time goes along, so that a page loaded 20
  // seconds ago counts as that old and not as new.
  const first = queryClient.getQueryState<StackMemberPage>(stackDetailKeys.members(stackId ?? ''));
  const query = useInfiniteQuery({
    queryKey: stackDetailKeys.memberPages(stackId ?? ''),
    queryFn: ({ pageParam }) => listStackMembersV2({ stackId, cursor: pageParam }),
    initialPageParam: undefined as string | undefined,
    // Undefined tells the query that there are no more pages.
    getNextPageParam: ({ nextCursor }) => nextCursor,
    ...(first?.data && {
      initialData: { pages: [first.data], pageParams: [undefined] },
      initialDataUpdatedAt: first.dataUpdatedAt,
    }),
    refetchOnMount,
    staleTime,
    retry: retryOnceUnlessRefused,
    enabled: enabled && Boolean(stackId) && !isTemporaryId(stackId),
  });
  const pages = query.data?.pages;
  // The array stays the same until the pages change, so it can serve as a dependency of effects.
  const members = useMemo(() => pages?.flatMap((page) => page.members), [pages]);
  return {
    ...query,
    members,
    sharedLink: pages?.find(({ sharedLink }) => sharedLink)?.sharedLink,
    nextCursor: pages?.at(-1)?.nextCursor,
  };
}

/** 0 when the cloud hasn't answered at all. */
export function httpStatusOf(error: unknown): number {
  return isApiResponseError(error) ? error.status : 0;
}

/**
 * The count is 0 at the first failure: a 500 or no answer at all is tried once more, a 403 never.
 */
function retryOnceUnlessRefused(failureCount: number, error: unknown): boolean {
  const status = httpStatusOf(error);
  return failureCount < 1 && !(status >= 400 && status < 500);
}
