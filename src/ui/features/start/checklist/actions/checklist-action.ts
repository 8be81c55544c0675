import { useCallback, useEffect, useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import {
  isChecklistModuleComplete,
  useContinuousOnboarding,
} from '#ui/page/onboarding/continuous-onboarding.ts';
import {
  type NuxChecklistItem,
  nuxChecklistId,
  nuxChecklistItems,
} from '#ui/page/onboarding/first-steps.ts';
import { stepCtaEvent, stepNames } from '../checklist-events.ts';

/** What a step of the checklist does. */
export interface ChecklistAction {
  isCompleted: boolean;
  onCtaClick: () => void;
  /** The button's label, in place of the one that the step has by itself. */
  ctaLabel?: string;
  /** The step makes no sense on this device. */
  isUnavailable?: boolean;
}

/** What all actions stand on. */
export function useChecklistStep(item: NuxChecklistItem) {
  const { reportQepEvent } = useAnalytics();
  const { checklistItems = [], markChecklistItemComplete } =
    useContinuousOnboarding(nuxChecklistId);
  const { moduleId, milestoneId } = nuxChecklistItems[item];
  const isCompleted = isChecklistModuleComplete(checklistItems, moduleId);
  const complete = useCallback(
    () => void markChecklistItemComplete(milestoneId),
    [markChecklistItemComplete, milestoneId],
  );
  const reportClick = useCallback(
    () => reportQepEvent(stepCtaEvent({ veskNuxChecklistItem: stepNames[item] })),
    [reportQepEvent, item],
  );
  return useMemo(
    () => ({ isCompleted, complete, reportClick }),
    [isCompleted, complete, reportClick],
  );
}

/** Ticks the step by itself once it can be seen that the user has done it. */
export function useCompleteWhen(
  isDone: boolean,
  { isCompleted, complete }: ReturnType<typeof useChecklistStep>,
): void {
  useEffect(() => {
    if (isDone && !isCompleted) complete();
  }, [isDone, isCompleted, complete]);
}
