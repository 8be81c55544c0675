import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { StackSharedLink, StackSharingMember } from '#api/records/stack.ts';
import { httpStatusOf, useStackMembersPages } from './stack-members.ts';

export interface ShareModalMembersOptions {
  /** The share id of the stack. */
  sharingId: string | undefined;
  isOpen: boolean;
  useV2Apis?: boolean;
  /** Gets the members whenever the cloud has told of others, until the user changes them here. */
  onSeed: (
    members: StackSharingMember[] | undefined,
    sharedLink: StackSharedLink | undefined,
  ) => void;
}

/** The members in the dialog that shares a stack. */
export function useShareModalMembers(options: ShareModalMembersOptions) {
  const { sharingId, isOpen, useV2Apis = false, onSeed } = options;
  const [hasLocalMutation, setHasLocalMutation] = useState(false);
  const [didLoadMoreFail, setDidLoadMoreFail] = useState(false);
  const [wasOpen, setWasOpen] = useState(isOpen);
  const [lastSharingId, setLastSharingId] = useState(sharingId);
  if (wasOpen !== isOpen) {
    setWasOpen(isOpen);
    if (!isOpen) {
      setHasLocalMutation(false);
      setDidLoadMoreFail(false);
    }
  }
  if (lastSharingId !== sharingId) {
    setLastSharingId(sharingId);
    setDidLoadMoreFail(false);
  }

  const enabled = isOpen && useV2Apis && Boolean(sharingId);
  const query = useStackMembersPages({
    stackId: sharingId,
    enabled,
    staleTime: 0,
    refetchOnMount: 'always',
  });
  const isUsed = useV2Apis && !hasLocalMutation;
  const fullMembers = isUsed ? query.members : undefined;
  const fullSharedLink = isUsed ? query.sharedLink : undefined;
  const seed = useEffectEvent(onSeed);
  useEffect(() => {
    if (fullMembers || fullSharedLink) seed(fullMembers, fullSharedLink);
  }, [fullMembers, fullSharedLink]);

  const hasMoreMembers = isUsed && query.hasNextPage;
  const { fetchNextPage, isFetchingNextPage, refetch } = query;
  const localMutations = useRef(0);
  const loadMoreMembers = useCallback(async () => {
    if (!hasMoreMembers || isFetchingNextPage) return undefined;
    setDidLoadMoreFail(false);
    try {
      const result = await fetchNextPage();
      setDidLoadMoreFail(result.isError);
      return result;
    } catch {
      setDidLoadMoreFail(true);
      return undefined;
    }
  }, [fetchNextPage, hasMoreMembers, isFetchingNextPage]);

  return {
    fullMembers,
    fullSharedLink,
    isMembersLoading: enabled && query.isLoading && !query.isError && !hasLocalMutation,
    /** The user may see the stack, but not who else does. */
    isViewOnly: useV2Apis && query.isError && !query.data && httpStatusOf(query.error) === 409,
    hasMoreMembers,
    isLoadingMoreMembers: isUsed && isFetchingNextPage,
    didLoadMoreMembersError: isUsed && didLoadMoreFail,
    loadMoreMembers,
    /** The user has changed the members in the dialog: what the cloud was asked before doesn't replace them. */
    markLocalMutation: useCallback(() => {
      localMutations.current += 1;
      setHasLocalMutation(true);
    }, []),
    /** For who has heard that somebody has changed the members. */
    lookAgain: useCallback(async () => {
      if (!enabled) return;
      const before = localMutations.current;
      const { isError } = await refetch();
      if (!isError && before === localMutations.current) setHasLocalMutation(false);
    }, [enabled, refetch]),
  };
}
