/*
 * Shows a subtle line of text where a list would be empty, and reports to analytics that the user
 * has seen it.
 */
import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { Text } from '#ui/design/text/text.tsx';
import { stacksEmptyStateEvent } from '#ui/features/stacks/entry.ts';

export interface EmptyTabTextProps {
  /** What events call the tab. */
  surface: string;
  children: string;
}

/** In the place of what a tab would list. */
export function EmptyTabText({ surface, children }: EmptyTabTextProps) {
  const { reportQepEvent } = useAnalytics();
  // In an effect, so that rendering again with the same surface doesn't report the empty state a
  // second time.
  useEffect(() => {
    const where = { veskActionSurface: surface, actionSurfaceComponent: 'published_content' };
    reportQepEvent(stacksEmptyStateEvent({ ...where, featureLine: 'stacks' }));
  }, [surface, reportQepEvent]);
  return <Text color="subtle">{children}</Text>;
}
