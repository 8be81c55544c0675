/*
 * Makes the one handler that opens a stack: it finds the share id, reports the events and then
 * navigates. The handler stays the same function until the surface, the filter or one of the
 * hooks' results changes.
 */
import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { stackClickEvent, stackOpenEvent, useStackRoutes } from '#ui/features/stacks/entry.ts';

/**
 * Gives what opens the page of a stack from a list.
 *
 * @param filterName what the list shows, as events call it.
 */
export function useOpenStack(surface = 'stacks', filterName?: string): (stack: Stack) => void {
  const { reportQepEvent } = useAnalytics();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  return useCallback(
    (stack) => {
      const shareId = getStackShareId(stack);
      // Without a share id there is no page to go to, so nothing is reported either.
      if (!shareId) return;
      // Spread after the stack's own properties below, so these win where names coincide. An empty
      // filter name is left out.
      const where = {
        featureLine: 'stacks',
        actionSurfaceComponent: surface,
        ...(filterName && { veskStackFilterName: filterName }),
      };
      // One press counts as a click and as an open, reported in this order before the navigation
      // starts.
      for (const build of [stackClickEvent, stackOpenEvent]) {
        const event = build({ ...stackAnalyticsProperties(stack), ...where });
        reportQepEvent(event);
      }
      void navigate(routes.stack({ shareId }));
    },
    [surface, filterName, reportQepEvent, navigate, routes],
  );
}
