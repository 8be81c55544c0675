import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';

/** Tells what the user does with a stack, together with what there is to know of it. */
export function useStackEventReporter(stack: Stack | null | undefined): (event: QepEvent) => void {
  const { reportQepEvent } = useAnalytics();
  return useCallback(
    (event) => {
      const properties = { ...(stack && stackAnalyticsProperties(stack)), ...event.properties };
      reportQepEvent({ ...event, properties });
    },
    [reportQepEvent, stack],
  );
}
