import { useCallback } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { isStackPinned } from '#stack-model/stack.ts';
import { showFailedAction, toggleStackPin } from '#ui/features/stacks/entry.ts';

/** Gives what pins a stack or takes the pin away, and tells the user when that fails. */
export function useToggleStackPin(
  stack: Stack | undefined,
  useV2: boolean,
  mutationRequestId?: string,
): () => Promise<void> {
  return useCallback(async () => {
    const action = isStackPinned(stack) ? 'unpin' : 'pin';
    try {
      await toggleStackPin({ stack, useV2, mutationRequestId });
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), `Failed to ${action} stack`);
      showFailedAction(action);
    }
  }, [stack, useV2, mutationRequestId]);
}
