import { queryOptions } from '@tanstack/react-query';
import { deepEqual } from 'fast-equals';
import { useCallback, useRef, useSyncExternalStore } from 'react';
import type { StackDetail } from '#stack-model/detail/detail-entry.ts';
import { fetchStackPreview, type StackLoadOptions } from './load-stack.ts';
import { stackDetailKeys } from './stack-detail-keys.ts';
import { type StackDetails, stackDetails } from './stack-details.ts';

/** Milliseconds for which a stack counts as new, and for which it is kept after its last page. */
export const stackFreshMs = 30_000;

export function stackDetailQuery(
  shareId: string,
  options: StackLoadOptions = {},
  details: StackDetails = stackDetails,
) {
  return queryOptions<StackDetail>({
    queryKey: stackDetailKeys.byShareId(shareId),
    queryFn: () => fetchStackPreview(details, shareId, options),
    staleTime: stackFreshMs,
    gcTime: stackFreshMs,
  });
}

/**
 * What the page has of a stack, or a part of it. Loads nothing: that does `usePreviewStack`. Draws
 * anew only when the chosen part has changed.
 */
export function useStackDetail(shareId: string): StackDetail | undefined;
export function useStackDetail<Part>(
  shareId: string,
  select: (detail: StackDetail) => Part,
): Part | undefined;
export function useStackDetail<Part>(
  shareId: string,
  select?: (detail: StackDetail) => Part,
): Part | StackDetail | undefined {
  const last = useRef<Part | StackDetail | undefined>(undefined);
  const subscribe = useCallback(
    (listener: () => void) => stackDetails.subscribe(shareId, listener),
    [shareId],
  );
  return useSyncExternalStore(subscribe, () => {
    const detail = stackDetails.getStackPreviewCacheData(shareId);
    const part = detail && select ? select(detail) : detail;
    // What is equal stays the same object, or every change of the stack would be one of its parts.
    if (part !== last.current && !(select && deepEqual(part, last.current))) last.current = part;
    return last.current;
  });
}
