import { useCallback, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isSuggestedStack } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { takeStackEverywhere } from '../edits/edit-stack.ts';
import { suggestedStackPromoteEvent } from '../events/stack-events.ts';
import { useCurrentStack, useCurrentStackShareId } from '../page/current-stack.ts';

const log = tagged('suggested-stacks');

/**
 * Gives what to call after each edit on a stack's page: a stack that was only suggested becomes the
 * user's own when they work on it.
 */
export function useAutoPromoteSuggestedStack(): () => Promise<void> {
  const stack = useCurrentStack();
  const shareId = useCurrentStackShareId();
  const { reportQepEvent } = useAnalytics();
  const isUnderWay = useRef(false);
  return useCallback(async () => {
    const namespaceId = stack?.namespace_id;
    if (!namespaceId || !isSuggestedStack(stack) || isUnderWay.current) return;
    isUnderWay.current = true;
    try {
      const { stack: promoted } = await getp('stacks').promoteSuggestedStack(namespaceId);
      if (!promoted) return;
      const shown = stackDetails.getStackPreviewCacheData(shareId)?.stack;
      const isShown = shown?.namespace_id === promoted.namespace_id;
      const next = isShown ? promoteShown(shown, promoted) : promoted;
      await takeStackEverywhere(next);
      const event = suggestedStackPromoteEvent({
        ...stackAnalyticsProperties(next),
        actionSurfaceComponent: 'suggested_auto_stacks',
        featureLine: 'suggested_auto_stacks',
      });
      reportQepEvent(event);
    } catch (error) {
      // The edit stands, and the next one tries again.
      log.errorRemoteNoPii('Failed to auto-promote suggested stack', error);
    } finally {
      isUnderWay.current = false;
    }
  }, [stack, shareId, reportQepEvent]);
}

/** What the user has changed here is newer than the answer. */
function promoteShown(shown: Stack | null | undefined, promoted: Stack): Stack {
  const lifecycle = promoted.stack_data?.lifecycle ?? shown?.stack_data?.lifecycle;
  return {
    ...shown,
    ...promoted,
    stack_data: {
      ...promoted.stack_data,
      ...shown?.stack_data,
      ...(lifecycle && { lifecycle }),
    },
  };
}
