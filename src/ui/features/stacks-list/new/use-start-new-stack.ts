/*
 * Makes one callback that first reports the new-stack event and then goes to the route for a new
 * stack, without waiting for the navigation to end.
 */
import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { newStackEvent, useStackRoutes } from '#ui/features/stacks/entry.ts';

/** Gives what opens the page on which a stack is made. */
export function useStartNewStack() {
  const { reportQepEvent } = useAnalytics();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  // Callers get the same function until the reporter, `navigate` or the routes change.
  return useCallback(
    (actionSurfaceComponent: string, entryPoint: string, stacksEmptyState: boolean) => {
      const where = { featureLine: 'stacks', actionSurfaceComponent, entryPoint };
      reportQepEvent(newStackEvent({ ...where, stacksEmptyState }));
      void navigate(routes.newStack());
    },
    [reportQepEvent, navigate, routes],
  );
}
