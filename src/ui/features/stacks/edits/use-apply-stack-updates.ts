import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack, StackDataUpdate } from '#api/records/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { type StackEventBuilder, stackCreationEvent } from '../events/stack-events.ts';
import { useStacksV2Apis } from '../use-stack-switches.ts';
import { editStack } from './edit-stack.ts';

/** Which stack the user edits. */
export interface EditedStack {
  /** Absent on the page of a new stack, whose first edit makes it. */
  stack: Stack | null | undefined;
  /** Names the stack while it is only being made. */
  mutationRequestId?: string | undefined;
  /** Joins the events about the making of a stack. */
  sessionId?: string | undefined;
  /** How a new stack came about. "manual" when absent. */
  creationTypeTag?: string | undefined;
}

/**
 * Gives what changes a stack's own data and tells of it: by these events, or by that of a new stack.
 * Failures reach the caller.
 */
export function useApplyStackUpdates({
  stack,
  mutationRequestId,
  sessionId,
  creationTypeTag,
}: EditedStack): (
  updates: readonly StackDataUpdate[],
  events?: readonly StackEventBuilder[],
) => Promise<Stack> {
  const useV2 = useStacksV2Apis();
  const { reportQepEvent } = useAnalytics();
  return useCallback(
    async (updates, events = []) => {
      const request = { stack, updates, useV2, mutationRequestId, creationTypeTag };
      const changed = await editStack(request);
      const reports = stack
        ? events.map((build) =>
            build({ ...stackAnalyticsProperties(stack), featureLine: 'stacks' }),
          )
        : [stackCreationEvent(changed.namespace_id, sessionId)];
      for (const event of reports) reportQepEvent(event);
      return changed;
    },
    [stack, useV2, mutationRequestId, sessionId, creationTypeTag, reportQepEvent],
  );
}

/** A change of one field of a stack's data, whose value stands under the tag's name. */
export function fieldUpdate(tag: string, value: unknown): StackDataUpdate {
  return { field: { '.tag': tag, [tag]: value } };
}
