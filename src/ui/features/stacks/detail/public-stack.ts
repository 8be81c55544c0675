import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { StackDetail } from '#stack-model/detail/detail-entry.ts';
import { fetchPublicStack, isRetryableStackError } from './load-stack.ts';
import { stackDetailKeys } from './stack-detail-keys.ts';
import { stackDetails } from './stack-details.ts';
import { stackFreshMs } from './use-stack-detail.ts';

const log = tagged('public-stacks');

/** What a visitor sees of a stack by its public link. */
export interface PublicStack {
  stack: Stack | undefined;
  items: readonly StackItem[];
  /** Has the `status` of the cloud's answer, if there was one. */
  error?: Error;
}

const nothing: PublicStack = { stack: undefined, items: [] };

/** How often a visitor's request is repeated, and when: after 5, 10 and 20 s. */
const retries = {
  retry: (failures: number, error: unknown) => failures < 3 && isRetryableStackError(error),
  retryDelay: (failures: number) => Math.min(5000 * 2 ** failures, 30_000),
};

/** A public stack page by page. Undefined while it is loaded. Needs nobody to be signed in. */
export function usePublicStackV2(shareId: string | undefined): PublicStack | undefined {
  const { data, error } = useQuery<StackDetail>({
    queryKey: shareId ? stackDetailKeys.byShareId(shareId) : ['publicStackV2Disabled'],
    queryFn: async () =>
      stackDetails.withPending(shareId ?? '', await fetchPublicStack(shareId ?? '')),
    enabled: Boolean(shareId),
    staleTime: stackFreshMs,
    gcTime: stackFreshMs,
    ...retries,
  });
  return resultOf(shareId, data, error);
}

/** A public stack with all its items at once. Undefined while it is loaded. */
export function usePublicStackPreview(shareId: string | undefined): PublicStack | undefined {
  const { data, error } = useQuery({
    queryKey: ['publicStackPreview', shareId],
    queryFn: () => getp('stacks').fetchPublicStackPreview(shareId ?? ''),
    enabled: Boolean(shareId),
    staleTime: 0,
    gcTime: 0,
    retry: false,
  });
  useEffect(() => {
    if (error) log.errorRemoteNoPii('Failed to retrieve public stack preview data', error);
  }, [error]);
  return resultOf(shareId, data, error);
}

function resultOf(
  shareId: string | undefined,
  data: Pick<StackDetail, 'stack' | 'items'> | undefined,
  error: Error | null,
): PublicStack | undefined {
  if (!shareId) return nothing;
  if (error) return { ...nothing, error };
  return data && { stack: data.stack ?? undefined, items: data.items };
}
