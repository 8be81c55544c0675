import { useLayoutEffect, useRef, useState } from 'react';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import type { StepPlace } from '../frame/onboarding-step-footer.tsx';
import type { OnboardingPlan, OnboardingStep } from '../progress/onboarding-plan.ts';
import { keepPlan } from '../progress/progress-here.ts';
import { storeStage } from '../progress/store-stage.ts';

/** What every step gets. */
export interface StepProps {
  place: StepPlace;
  /** Call it when the step is done and has stored what it stores. */
  onNext: () => void;
}

/** Where the user is in their onboarding. It opens where they left it. */
export function useDesktopOnboardingSteps(
  accountId: string,
  plan: OnboardingPlan,
  onFinish: () => void,
): StepProps & { step: OnboardingStep | undefined } {
  const { steps, countBefore } = plan;
  const [index, setIndex] = useState(() => steps.indexOf(plan.current));
  const next = steps[index + 1];
  const shownIndex = useRef(index);
  useLayoutEffect(() => {
    shownIndex.current = index;
  }, [index]);
  return {
    step: steps[index],
    place: {
      number: countBefore + index + 1,
      total: countBefore + steps.length,
      isLast: !next,
      // Who quits after going back comes to the furthest step that they have reached since.
      onBack: index > 0 ? () => setIndex(index - 1) : undefined,
    },
    onNext() {
      // Who goes back while their answers are being stored stays there.
      if (shownIndex.current !== index) return;
      // What went wrong at first is no news on the next step.
      hideSnackbar();
      if (!next) return onFinish();
      setIndex(index + 1);
      keepPlan(accountId, { ...plan, current: next });
      storeStage(next);
    },
  };
}
