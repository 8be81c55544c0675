/*
 * Turns the steps of a connect prompt into analytics events of one shape, through a callback that
 * keeps its identity as long as reportQepEvent does, so effects can depend on it.
 */
import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';

export type PromptAction = 'show' | 'connect' | 'cancel';

/** Tells what became of a prompt. Nobody waits for it. */
export function usePromptReporter(): (action: PromptAction, veskConnectorId: string) => void {
  const { reportQepEvent } = useAnalytics();
  return useCallback(
    (action, veskConnectorId) => {
      const properties = { veskConnectorId };
      reportQepEvent({ class: 'vesk', action, object: 'connect_prompt', properties });
    },
    [reportQepEvent],
  );
}
